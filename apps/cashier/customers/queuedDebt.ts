/*
 * Works out what a member has put on account at this till, in two ways that share onAccount.
 * queuedDebt sums the entries waiting in the outbox each time it is called, and the subscription
 * adds each taken sale to the cached debts.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { findActiveTab } from '../api/bills/tabsCache';
import { editCachedDebts } from '../api/customers/debts';
import type { NewOutboxEntry } from '../api/outbox/queue/entry';
import { getLists } from '../api/outbox/queue/lists';
import { subscribeTakenWrites } from '../api/write/takenWrites';

/** What a member has put on account here while the server couldn't be asked. */
export function queuedDebt(customerId: string): { amount: number; count: number } {
  const amounts = getLists()
    .queue.map((entry) => onAccount(entry, customerId))
    .filter((amount) => amount > 0);
  // Entries without a part on account were filtered out, so they don't raise the count.
  return { amount: addAmounts(amounts), count: amounts.length };
}

// Without a connection nobody can ask the server for what this till has booked there a minute ago.
subscribeTakenWrites((entry) => {
  if (entry.kind !== 'sale' && entry.kind !== 'closeAndPay') return;
  const customerId = entry.body.bon?.customer_id;
  const amount = customerId ? onAccount(entry, customerId) : 0;
  if (!customerId || amount === 0) return;
  // Where no debts are cached there is no total to add to, and none is made up.
  void editCachedDebts(
    customerId,
    (known) =>
      known && {
        ...known,
        open_total_amount_minor: known.open_total_amount_minor + amount,
        open_count: known.open_count + 1,
      },
  );
});

function onAccount(entry: NewOutboxEntry, customerId: string): number {
  if (entry.kind === 'partialPayment') {
    // A partial payment names only its order, so the member is looked up through the active tab.
    const isTheirs =
      entry.paymentMethod === 'tab' && findActiveTab(entry.orderId)?.customer_id === customerId;
    return isTheirs ? entry.amountMinor : 0;
  }
  if (entry.kind !== 'sale' && entry.kind !== 'closeAndPay') return 0;
  // A single payment is treated as a list of one. Of 20,000 in cash and 30,000 by 'tab', only the
  // 30,000 counts.
  const { bon, payment, payments = [payment] } = entry.body;
  if (bon?.customer_id !== customerId) return 0;
  return addAmounts(payments.map(({ method, amount }) => (method === 'tab' ? amount : 0)));
}
