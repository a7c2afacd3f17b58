import type { Tender } from '@meradin/wire/bills/bills';

const sumOf = (tenders: readonly Tender[], field: 'amount' | 'change_amount') =>
  tenders.reduce((sum, tender) => sum + (tender[field] ?? 0), 0);

/** One tender is the payment; of several, the payment sums up what the list says in full. */
export function settlementOf(tenders: readonly Tender[]): { payment: Tender; payments?: Tender[] } {
  const [first, second] = tenders;
  if (!first) return { payment: { method: 'cash', amount: 0 } };
  if (!second) return { payment: first };
  const amount = sumOf(tenders, 'amount');
  const change = sumOf(tenders, 'change_amount');
  return {
    payment: {
      method: first.method,
      amount,
      ...(change > 0 && { tendered_amount: amount + change, change_amount: change }),
    },
    payments: [...tenders],
  };
}
