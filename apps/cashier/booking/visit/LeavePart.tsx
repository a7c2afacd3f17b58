/*
 * Asks for confirmation before a visit is ended without payment. Whether some guests have already
 * paid decides both the question and the words on the red button. Nothing is written here: the two
 * buttons only call onClose or onLeft, and the caller does the rest.
 */
import { StyleSheet, View } from 'react-native';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { Text } from '../../kit/text/Text';

/**
 * A booking without the list counts as one where nobody has paid. A single paid guest is enough to
 * speak of the others as absent instead of the whole visit as gone.
 */
const somePaid = ({ paid_guests = [] }: Pick<ShownBooking, 'paid_guests'>) => paid_guests.length > 0;

/** How a visit ends that nobody pays any more: some of the guests never came, or all have gone. */
export const leftKey = (booking: Pick<ShownBooking, 'paid_guests'>) =>
  somePaid(booking) ? 'booking.datang.othersAbsent' : 'booking.datang.left';

/** Asked once more: nobody can take it back. */
export function LeavePart(props: { booking: ShownBooking; onLeft: () => void; onClose: () => void }) {
  const t = useT();
  const { booking } = props;
  return (
    <View testID="bk-leave" style={styles.part}>
      <Text style={styles.title}>
        {t(somePaid(booking) ? 'booking.datang.othersAbsentAsk' : 'booking.datang.leftAsk', {
          name: booking.contact_name,
        })}
      </Text>
      <View style={styles.buttons}>
        <GhostButton style={styles.grow} onPress={props.onClose}>
          {t('common.cancel')}
        </GhostButton>
        <GhostButton testID="bk-leave-yes" tone="danger" style={styles.grow} onPress={props.onLeft}>
          {t(leftKey(booking))}
        </GhostButton>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 8, paddingVertical: 8 },
  title: { fontSize: 15, lineHeight: 21, fontWeight: '600' },
  buttons: { flexDirection: 'row', gap: 8 },
  grow: { flex: 1 },
});
