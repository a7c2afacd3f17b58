/*
 * Asks whether a guest who is expected at another table, or has paid ahead for it, belongs to the
 * order on the till. The row comes from the cart matched with the known reservations. A yes either
 * settles the deposit on the bill or moves the reservation to this table, then links the party to
 * the cart and says so in a toast.
 */
import { seatOf } from '@meradin/domain/booking/holds';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { StyleSheet, View } from 'react-native';
import { setReservationStatus, settleReservationDeposit } from '../../api/booking/reservations';
import { seatReservation } from '../../api/booking/seatReservation';
import { useKnownReservations } from '../../api/booking/useGuestLists';
import { translateApiError } from '../../api/http/translateApiError';
import { serverBillId } from '../../api/outbox/ids/serverIds';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { createOnce } from '../../api/write/once';
import { asManager } from '../../booking/asManager';
import { QuestionRow } from '../../booking/newBooking/QuestionRow';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { UNDO_MS } from '../../kit/toast/undoMs';
import { useToast } from '../../kit/toast/useToast';
import { aheadAbout } from './aheadAbout';
import { aheadElsewhere, expectedElsewhere } from './paidAhead';

/**
 * Lives outside the component, so what it remembers of a write outlasts an unmount between two
 * tries.
 */
const once = createOnce();

/** Above the order of somebody who has reserved another table, or paid ahead for it: nobody goes on waiting for them there. */
export function PaidElsewhere() {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const outletId = useTillPairing()?.outletId ?? '';
  // Called for its effect alone: the lookup below reads the reservations by outlet and not from a
  // result here.
  useKnownReservations(outletId);
  // The same row until the reservations are read anew.
  const row = useCart((cart) => aheadElsewhere(cart, outletId) ?? expectedElsewhere(cart, outletId));
  const code = useCart(({ table }) => table?.code ?? '');
  // Both the move and its undo run through here, so neither overlaps the other and a failure of
  // either ends in a toast.
  const run = useOneAtATime(async (work: () => Promise<unknown>) => {
    try {
      await work();
    } catch (error) {
      toast.show(translateApiError(error, t, 'tables.saveError'), { tone: 'warn' });
    }
  });
  const bringHere = async ({ id, contact_name: name, status, dp_waits, ...kept }: Reservation) => {
    // Taken at the press. The `epoch` is compared again after the requests, so that a party isn't
    // written into another order that has since come onto the till.
    const { table, orderId, epoch } = getCart();
    if (!table) return;
    // A deposit can be settled only on a bill the server knows. A waiting deposit without one
    // takes the other branch and just seats the guests.
    const billId = serverBillId({ orderId });
    if (billId && dp_waits)
      await once(id, (event) => settleReservationDeposit(id, { order_id: billId }, event), billId);
    else await seatReservation(id, table.id, seatOf(kept) ?? undefined);
    // Also where it was begun for others.
    changeCart((cart) => (cart.epoch === epoch ? { ...cart, party: { id, name } } : cart));
    // Undoing sets the reservation back to booked, with a manager's consent where asked. It is
    // offered only if the status was booked before.
    const expectAgain = () => asManager(name, (request) => setReservationStatus(id, 'booked', {}, request));
    const bill = t('sellCart.tableTpl', { code: table.code });
    const said = dp_waits
      ? t('reservasi.deposit.usedTpl', { name, bill })
      : t('reservasi.seatedStartToast', { name, code: table.code });
    toast.show(said, {
      tone: 'success',
      ms: UNDO_MS,
      // Of those who had come already it is known where they sit.
      ...(status === 'booked' && {
        action: { label: t('reservasi.undo'), onPress: () => void run(expectAgain) },
      }),
    });
  };
  if (!row) return null;
  // The default of 0 only serves the wording; `dp_waits` alone decides between the question about
  // the deposit and the one about moving.
  const { contact_name: name, dp_paid = 0, dp_waits } = row;
  const title = dp_waits
    ? t('reservasi.deposit.aheadTpl', { name, amount: fmtIDR(dp_paid) })
    : t('place.whoMoves', { name, table: t('sellCart.tableTpl', { code }) });
  return (
    <View style={styles.row}>
      <QuestionRow
        testID="paid-elsewhere"
        ask={`${title}\n${aheadAbout(row, locale, t)}`}
        yes={t(dp_waits ? 'booking.here.use' : 'place.theyMove')}
        onYes={() => void run(() => bringHere(row))}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { marginHorizontal: 16, marginBottom: 8 } });
