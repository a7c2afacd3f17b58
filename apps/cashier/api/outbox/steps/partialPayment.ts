/*
 * Sends a part payment of a bill, after checking that no refused rental blocks the bill and that
 * the server knows it. An overpaid amount is passed on with the acknowledgement.
 */
import type { TakenPayment } from '@meradin/wire/bills/orderPayments';
import { drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { isOrderNotOpenMessage } from '../orderNotOpen';
import { noteTabPaymentSent } from '../queue/queuedView';
import { takenHere } from '../queue/takenHere';
import { rentalBlockForBill } from '../refused/rentalBlock';
import { acked, type DrainStep, notYetSynced } from '../step';

export const drainPartialPayment: DrainStep<'partialPayment'> = async (entry, pass) => {
  const { orderId } = entry;
  const block = rentalBlockForBill(orderId, pass.refused());
  if (block) return { outcome: 'quarantine', error: block };
  const orphan = notYetSynced('parent tab', orderId);
  if (orphan) return orphan;
  try {
    const taken = await sendEntry<TakenPayment | undefined>(entry);
    noteTabPaymentSent(entry);
    const { order_number: orderNumber, amount_minor: amount } = taken?.overpaid ?? {};
    return orderNumber && amount ? { ...acked, overpaid: { orderNumber, amount } } : acked;
  } catch (error) {
    const isOver = isOrderNotOpenMessage(drainErrorMessage(error));
    // A bill that is no longer open counts as done only if `takenHere` gives zero for the entry.
    // Otherwise the failure is classified like any other, so the money isn't silently forgotten.
    return isOver && takenHere(entry) === 0 ? acked : failureOutcome(error);
  }
};
