import { seatOf } from '@meradin/domain/booking/holds';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { StyleSheet, View } from 'react-native';
import { settleReservationDeposit } from '../../api/booking/reservations';
import { seatReservation } from '../../api/booking/seatReservation';
import { useKnownReservations } from '../../api/booking/useGuestLists';
import { translateApiError } from '../../api/http/translateApiError';
import { serverBillId } from '../../api/outbox/ids/serverIds';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { createOnce } from '../../api/write/once';
import { QuestionRow } from '../../booking/newBooking/QuestionRow';
import { getCart, useCart } from '../../cart/cartStore';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useToast } from '../../kit/toast/useToast';
import { aheadAbout } from './aheadAbout';
import { aheadElsewhere } from './paidAhead';

const once = createOnce();

/** Above the order of somebody who has paid ahead for another table: nobody goes on waiting for them there. */
export function PaidElsewhere() {
  const t = useT();
  const toast = useToast();
  const locale = langToLocale(useCurrentLang());
  const outletId = useTillPairing()?.outletId ?? '';
  useKnownReservations(outletId);
  // The same row until the reservations are read anew.
  const row = useCart((cart) => aheadElsewhere(cart, outletId));
  const use = useOneAtATime(async (row: Reservation) => {
    const { table, orderId } = getCart();
    const billId = serverBillId({ orderId });
    try {
      if (billId)
        await once(row.id, (event) => settleReservationDeposit(row.id, { order_id: billId }, event), billId);
      else if (table) await seatReservation(row.id, table.id, seatOf(row) ?? undefined);
    } catch (error) {
      toast.show(translateApiError(error, t, 'tables.saveError'), { tone: 'warn' });
    }
  });
  if (!row) return null;
  const { contact_name: name, dp_paid = 0 } = row;
  const title = t('reservasi.deposit.aheadTpl', { name, amount: fmtIDR(dp_paid) });
  return (
    <View style={styles.row}>
      <QuestionRow
        testID="paid-elsewhere"
        ask={`${title}\n${aheadAbout(row, locale, t)}`}
        yes={t('booking.here.use')}
        onYes={() => void use(row)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { marginHorizontal: 16, marginBottom: 8 } });
