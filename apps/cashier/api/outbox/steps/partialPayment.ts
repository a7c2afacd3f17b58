import type { PartialPayment, TakenPayment } from '@meradin/wire/bills/orderPayments';
import { drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { isOrderNotOpenMessage } from '../orderNotOpen';
import type { EntryOf } from '../queue/entry';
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
    const taken = await sendEntry<TakenPayment | undefined>(
      entry,
      'POST',
      `/v1/orders/${encodeURIComponent(orderId)}/partial-pay`,
      partialPaymentBody(entry),
    );
    noteTabPaymentSent(entry);
    const { order_number: orderNumber, amount_minor: amount } = taken?.overpaid ?? {};
    return orderNumber && amount ? { ...acked, overpaid: { orderNumber, amount } } : acked;
  } catch (error) {
    const isOver = isOrderNotOpenMessage(drainErrorMessage(error));
    return isOver && takenHere(entry) === 0 ? acked : failureOutcome(error);
  }
};

export function partialPaymentBody(entry: EntryOf<'partialPayment'>) {
  const { amountMinor, tenderedAmountMinor = 0, promo, bill } = entry;
  const change = tenderedAmountMinor - amountMinor;
  return {
    client_event_id: entry.clientEventId,
    method: entry.paymentMethod,
    amount: amountMinor,
    actor_user_id: entry.actorUserId,
    actor_authenticated_offline: entry.authoredOffline === true,
    client_created_at: entry.clientCreatedAt,
    device_id: entry.deviceId,
    custom_method_id: entry.customMethodId,
    custom_method_name: entry.customMethodName,
    ...bill,
    ...(promo && { promo, promo_discount_amount: entry.promoDiscountAmount ?? discountOf(promo) }),
    ...(tenderedAmountMinor > 0 && { tendered_amount: tenderedAmountMinor }),
    ...(tenderedAmountMinor > 0 && change > 0 && { change_amount: change }),
    notes: entry.notes?.trim() || undefined,
    ...(entry.preorder && {
      queued: true,
      device_sent_at_ms: Date.now(),
      moment_deposit_total_minor: entry.momentDepositTotalMinor,
    }),
  } satisfies PartialPayment;
}

const discountOf = ({ promotions = [] }: NonNullable<EntryOf<'partialPayment'>['promo']>) =>
  promotions.reduce((sum, { amount_minor }) => sum + amount_minor, 0);
