import type { Tender } from '@meradin/wire/bills/bills';
import type { ServiceBooking } from '@meradin/wire/booking/bookings';
import { useState } from 'react';
import { createBookingQris, readPaidBooking } from '../../api/booking/bookings';
import { payServiceBooking } from '../../api/booking/bookingWrites';
import { DisplayError } from '../../api/http/apiError';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { printsByItself } from '../../payment/afterPayment';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { printFirstReceipt } from '../../printer/slips/printReceiptForOrder';
import { isByCode } from '../DownPaymentSheet';

const METHODS = ['qris_dynamic', 'qris', 'qris_static'];

/** The customer scans what they pay ahead. The server books it, also when nobody looks at this any more. */
export function CodeAhead(props: { booking: ServiceBooking; amount: number; onClose: () => void }) {
  const t = useT();
  const toast = useToast();
  const { booking, amount, onClose } = props;
  const { id, contact_name: name } = booking;
  const [eventId] = useState(newClientEventId);
  // Other tills hear of the money first, and this one from them.
  const [before] = useState(booking.dp_paid);

  /** The gateway may be down; the sticker on the counter isn't. */
  const takeByHand = async (payment: Tender): Promise<PaidResult> => {
    const sent = await payServiceBooking(booking, { client_event_id: eventId, payment });
    const isAnswered = sent.kind === 'answered';
    const note = t(isAnswered ? 'booking.dp.done' : 'booking.dp.queued', { amount: fmtIDR(amount) });
    return { kind: 'noSale', id: (isAnswered && sent.answer.dp_order_id) || eventId, note, isPart: true };
  };

  const read = async (): Promise<PaidResult> => {
    const { dp_paid, dp_order_id, status } = await readPaidBooking(id);
    if (!dp_order_id || dp_paid <= before) throw new DisplayError(t('booking.dp.notYet'));
    // The money is booked: paper that fails can be printed again from the list of payments.
    if (printsByItself()) printFirstReceipt(dp_order_id).catch(() => toast.show(t('tx.toast.printFailed')));
    const key = status === 'cancelled' ? 'booking.dp.tooLate' : 'booking.dp.done';
    return { kind: 'noSale', id: dp_order_id, note: t(key, { amount: fmtIDR(amount) }), isPart: true };
  };

  return (
    <PaymentSheet
      due={amount}
      title={t('booking.dp.codeTitle', { name })}
      methods={METHODS}
      billId={id}
      makeCode={(due) => createBookingQris(id, due)}
      parts={false}
      nextLabel={t('members.payDone')}
      onPay={([tender]) => (tender && !isByCode(tender.method) ? takeByHand(tender) : read())}
      onClose={onClose}
      onDone={onClose}
    />
  );
}
