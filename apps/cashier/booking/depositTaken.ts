import type { Tender } from '@meradin/wire/bills/bills';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { openDrawerFor, printsByItself } from '../payment/afterPayment';
import { printFirstReceipt } from '../printer/slips/printReceiptForOrder';

/** Guests have paid ahead: cash goes into the drawer, and they get a receipt. Rejects when it can't print. */
export async function depositTaken(
  paymentId: string,
  payment: Tender,
  { dp_order_id }: Pick<Reservation, 'dp_order_id'>,
): Promise<void> {
  openDrawerFor(paymentId, [payment]);
  if (dp_order_id && printsByItself()) await printFirstReceipt(dp_order_id);
}
