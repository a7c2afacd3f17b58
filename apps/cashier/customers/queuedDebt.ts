import { addAmounts } from '@meradin/domain/money/amounts';
import { findActiveTab } from '../api/bills/tabsCache';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { getLists } from '../api/outbox/queue/lists';

/** What a member has put on account here while the server couldn't be asked. */
export function queuedDebt(customerId: string): { amount: number; count: number } {
  const amounts = getLists()
    .queue.map((entry) => onAccount(entry, customerId))
    .filter((amount) => amount > 0);
  return { amount: addAmounts(amounts), count: amounts.length };
}

function onAccount(entry: OutboxEntry, customerId: string): number {
  if (entry.kind === 'partialPayment') {
    const isTheirs =
      entry.paymentMethod === 'tab' && findActiveTab(entry.orderId)?.customer_id === customerId;
    return isTheirs ? entry.amountMinor : 0;
  }
  if (entry.kind !== 'sale' && entry.kind !== 'closeAndPay') return 0;
  const { bon, payment, payments = [payment] } = entry.body;
  if (bon?.customer_id !== customerId) return 0;
  return addAmounts(payments.map(({ method, amount }) => (method === 'tab' ? amount : 0)));
}
