/*
 * Takes a deposit for a booking that already exists and sends it to the server or leaves it
 * queued. The body of each payment is kept per booking outside the component, so closing the sheet
 * doesn't lose it and a retry carries the same event id. It is dropped once the payment was sent
 * or refused. Payment by code is handed to the caller instead.
 */
import type { PayBooking, ServiceBooking } from '@meradin/wire/booking/bookings';
import { payServiceBooking } from '../../api/booking/bookingWrites';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { newClientEventId } from '../../api/write/clientEventId';
import { isRefusal } from '../../api/write/refusal';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useToast } from '../../kit/toast/useToast';
import { openDrawerFor } from '../../payment/afterPayment';
import { paymentFields } from '../../payment/paymentChoice';
import { needShift } from '../../shift/needShift';
import { translateBookingError } from '../bookingError';
import { DownPaymentSheet, isByCode, type LabelledDownPayment } from '../DownPaymentSheet';
import { depositTaken } from '../depositTaken';

/** The same money is sent again as it was, until somebody has answered. */
const open = new Map<string, PayBooking>();

/** A down payment that comes after the visit was written down. */
export function PayAheadPart(props: {
  booking: ServiceBooking;
  total: number;
  /** The customer scans a code for it. */
  onCode: (amount: number) => void;
  onClose: () => void;
}) {
  const t = useT();
  const toast = useToast();
  const isOnline = useOnlineStatus() === 'online';
  const { booking, total, onClose } = props;
  // What is still missing from the deposit agreed on: 50,000 asked and 40,000 paid leaves 10,000.
  // Without an agreed amount it is 0.
  const asked = Math.max(0, (booking.dp_amount ?? 0) - booking.dp_paid);
  const take = useOneAtATime(async (dp: LabelledDownPayment | null) => {
    if (!dp || !(await needShift())) return;
    if (isByCode(dp.method)) return props.onCode(dp.amount);
    const payment = { amount: dp.amount, method: dp.method, ...paymentFields(dp) };
    // A body kept from an earlier try wins over what was just entered. That is why the drawer, the
    // receipt and the toast read body.payment and not dp.
    const body = open.get(booking.id) ?? { client_event_id: newClientEventId(), payment };
    open.set(booking.id, body);
    try {
      const sent = await payServiceBooking(booking, body);
      open.delete(booking.id);
      if (sent.kind === 'answered') {
        // The money is already taken by now, so a failure here only shows a toast and doesn't
        // reach the catch below.
        depositTaken(body.client_event_id, body.payment, sent.answer).catch(() =>
          toast.show(t('tx.toast.printFailed')),
        );
      } else openDrawerFor(body.client_event_id, [body.payment]);
      const key = sent.kind === 'answered' ? 'booking.dp.done' : 'booking.dp.queued';
      toast.show(t(key, { amount: fmtIDR(body.payment.amount) }), { tone: 'success', wrap: true });
    } catch (error) {
      // Only a refusal settles that the money wasn't booked. After any other error the body stays
      // for the next try.
      if (isRefusal(error)) open.delete(booking.id);
      toast.show(translateBookingError(error, t), { tone: 'danger', wrap: true });
    }
  });
  const left = Math.max(0, total - booking.dp_paid);
  return (
    <DownPaymentSheet
      title={t('booking.list.takeDp')}
      dp={null}
      full={left}
      least={Math.min(left, asked)}
      byCode={isOnline}
      books
      onTake={(dp) => void take(dp)}
      onClose={onClose}
    />
  );
}
