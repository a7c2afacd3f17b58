/*
 * Shows the guest a unit is booked for and what can be done before the start: let them wait at the
 * unit, mark them as not having come, or start for somebody else. The first two run through one
 * `attempt`, which gives the buttons their busy state; the third only changes the start draft.
 * `bookUnit` stands apart from the card and opens a new reservation with the unit filled in.
 */
import { StyleSheet, View } from 'react-native';
import { missedFrom } from '../../booking/cancelTerms';
import { changeDesk, desk, newGuest } from '../../booking/desk';
import { useEndReservation } from '../../booking/useEndReservation';
import { useMayKeepUnits } from '../../booking/useMayKeepUnits';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { UnitBooking } from '../session/mergeBoard';
import { refreshRentalBoard, rentalNow } from '../session/rentalStore';
import { waitForUnit } from './seatAtUnit';
import { changeStart } from './startDraft';

/** Writes down guests who call: the unit is chosen already. */
export function bookUnit(tableId: string): void {
  // Has to come first, because the draft that receives the table is read from the desk afterwards.
  // If there is no draft then, the table isn't set.
  newGuest('reservation');
  const { draft } = desk.get();
  if (draft) changeDesk({ draft: { ...draft, tableId } });
}

/** The guests whom the unit waits for: the start is theirs unless somebody says otherwise. */
export function BookedGuest(props: {
  outletId: string;
  tableId: string;
  booking: UnitBooking;
  time: string;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { outletId, tableId, booking, time } = props;
  const { id, name, at, seated, dp } = booking;
  const { sheet, end } = useEndReservation();
  const mayEnd = useMayKeepUnits();
  const { busy, attempt } = useAttempt({ failedKey: 'rental.actionFailed', inToast: true });
  // Waiting goes through `waitForUnit`, a no-show through `end`, whose `sheet` must stay rendered
  // in the card.
  const set = (status: 'seated' | 'no_show') =>
    attempt(async () => {
      if (status === 'seated') await waitForUnit(outletId, tableId, id);
      else {
        // `at` is in seconds and `reservedFor` in milliseconds, hence the factor 1000.
        const guest = { id, name, paid: dp, reservedFor: at * 1000, outletId };
        // The board is fetched again only if `end` reports that the reservation was ended.
        if (await end(guest, status)) await refreshRentalBoard(outletId);
      }
    });
  // Strictly before the booked time; at that very second it is no longer early.
  const isEarly = at > rentalNow(outletId);
  // Compared in milliseconds, so the board's seconds are multiplied: 1000 becomes 1000000. The
  // limit itself already counts as missed.
  const isMissed = missedFrom(outletId, at * 1000) <= rentalNow(outletId) * 1000;
  return (
    <View testID="booked-guest" style={[styles.card, { backgroundColor: theme.chip }]}>
      <View>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <SubText style={styles.about}>
          {t(seated ? 'rental.booking.waitsTpl' : 'rental.booking.bookedTpl', { time })}
        </SubText>
        {dp > 0 && (
          <SubText style={styles.about}>{t('rental.booking.dpPaidTpl', { amount: fmtIDR(dp) })}</SubText>
        )}
      </View>
      {sheet}
      <View style={styles.buttons}>
        {isEarly && !seated && (
          <GhostButton disabled={busy} style={styles.grow} onPress={() => void set('seated')}>
            {t('rental.booking.waitTpl', { time })}
          </GhostButton>
        )}
        {isMissed && !seated && mayEnd && (
          <GhostButton disabled={busy} style={styles.grow} onPress={() => void set('no_show')}>
            {t('rental.booking.noShow')}
          </GhostButton>
        )}
        <GhostButton
          style={styles.grow}
          onPress={() => changeStart({ isOtherGuest: true, mode: 'open', packageId: null })}
        >
          {t('rental.booking.others')}
        </GhostButton>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 14, borderRadius: 14 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  about: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  buttons: { flexDirection: 'row', gap: 8 },
  grow: { flex: 1 },
});
