/*
 * Lists the bookings of one outlet that are still uncertain, each with a button to forget it and
 * one to save it again. The rows come straight from useUncertainBookings, so a row leaves when
 * that hook no longer returns it and not through any state here. One useAttempt serves them all:
 * while one booking is being saved, the buttons of every row are disabled.
 */
import { StyleSheet, View } from 'react-native';
import {
  forgetPendingBooking,
  type PaidBooking,
  saveBooking,
  useUncertainBookings,
} from '../api/booking/paidBookings';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { fmtIDR } from '../kit/format/money';
import { useAttempt } from '../kit/load/useAttempt';
import { Note } from '../kit/settings/Note';
import { useToast } from '../kit/toast/useToast';
import { depositTaken } from './depositTaken';
import { useDesk } from './desk';

/** Guests whose money was taken while the connection failed, or the power: nobody may forget them. */
export function UncertainBookings({ outletId }: { outletId: string }) {
  const t = useT();
  const toast = useToast();
  const { draft } = useDesk();
  const bookings = useUncertainBookings().filter(
    // While the form is open, it says so itself.
    ({ clientEventId, body }) => body.outlet_id === outletId && clientEventId !== draft?.clientEventId,
  );
  const { busy, attempt } = useAttempt({ inToast: true });
  // The order matters: if saveBooking throws, neither the success toast nor depositTaken is
  // reached, and attempt deals with the error.
  const makeSure = (booking: PaidBooking) =>
    attempt(async () => {
      const name = booking.body.contact_name;
      const saved = await saveBooking(booking);
      toast.show(t('reservasi.savedTpl', { name }), { tone: 'success' });
      const { payment } = booking.body;
      if (payment) {
        // Not awaited, and with a catch of its own: the booking is saved by now, so a failure here
        // is told as a failed print and doesn't turn the attempt into a failed one.
        depositTaken(booking.clientEventId, payment, saved).catch(() =>
          toast.show(t('tx.toast.printFailed')),
        );
      }
    });
  return bookings.map((booking) => (
    <View key={booking.clientEventId} style={styles.row}>
      <View style={styles.grow}>
        <Note tone="gold">
          {t('rental.booking.unsureTpl', {
            name: booking.body.contact_name,
            amount: fmtIDR(booking.body.payment?.amount ?? 0),
          })}
        </Note>
      </View>
      <GhostButton disabled={busy} onPress={() => forgetPendingBooking(booking)}>
        {t('rental.booking.forget')}
      </GhostButton>
      <GhostButton disabled={busy} onPress={() => void makeSure(booking)}>
        {t('rental.booking.makeSure')}
      </GhostButton>
    </View>
  ));
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  /** On phones the buttons stand below it. */
  grow: { flexGrow: 1, flexBasis: 240, maxWidth: '100%' },
});
