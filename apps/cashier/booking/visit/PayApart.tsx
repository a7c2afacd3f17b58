/*
 * Offers one pay button per guest when at least two are left in the split. The bills decide how
 * the deposit is shared out, and what exceeds them is told above the buttons.
 */
import { groupSplit } from '@meradin/domain/booking/day/arrivals';
import { StyleSheet, View } from 'react-native';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { MutedText } from '../../kit/text/Text';

/** Friends who came together, and pay each for themselves. */
export function PayApart(props: {
  booking: ShownBooking;
  billOf: (guestNo: number) => number;
  onPay: (guestNo: number) => void;
}) {
  const t = useT();
  const { booking, billOf } = props;
  // The split runs twice. The inner one only gives the guests and their order, so that the bills
  // line up with them. The outer one then works with those amounts and yields the excess.
  const { guests, excess } = groupSplit(
    booking,
    groupSplit(booking).guests.map(({ no }) => billOf(no)),
  );
  if (guests.length < 2) return null;
  return (
    <View style={styles.part}>
      <MutedText style={styles.about}>
        {excess > 0 ? t('booking.datang.apartExcess', { amount: fmtIDR(excess) }) : t('booking.datang.apart')}
      </MutedText>
      <View style={styles.guests}>
        {guests.map(({ no, name }) => (
          <GhostButton key={no} testID={`bk-pay-${no}`} onPress={() => props.onPay(no)}>
            {name || t('booking.create.guestTpl', { n: no })}
          </GhostButton>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 8, paddingTop: 12 },
  about: { fontSize: 13, lineHeight: 18 },
  guests: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingTop: 12 },
});
