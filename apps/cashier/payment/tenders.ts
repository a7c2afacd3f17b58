import type { Tender } from '@meradin/wire/bills';
import { type PaymentChoice, paymentFields } from './paymentChoice';
import type { ReceiptSnapshot } from './receiptSnapshot';

/** What was handed over pays no more than what is open; of cash, the rest goes back. */
export function tenderOf(choice: PaymentChoice, handedOver: number, open: number): Tender {
  const amount = Math.min(handedOver, open);
  return {
    method: choice.method,
    amount,
    ...(choice.method === 'cash' && { tendered_amount: handedOver, change_amount: handedOver - amount }),
    ...paymentFields(choice),
  };
}

export const amountOf = (tenders: readonly Tender[]): number =>
  tenders.reduce((sum, { amount }) => sum + amount, 0);

export const changeOf = (tenders: readonly Tender[]): number =>
  tenders.reduce((sum, { change_amount = 0 }) => sum + change_amount, 0);

/** Written down for a customer, who pays another day. */
export const isOwed = (tenders: readonly Tender[]): boolean => tenders.some(({ method }) => method === 'tab');

/** A bill of nothing puts nothing into the drawer. */
export const takesCash = (tenders: readonly Tender[]): boolean =>
  tenders.some(({ method, tendered_amount = 0 }) => method === 'cash' && tendered_amount > 0);

/** What a receipt says about them. */
export function receiptTenders(
  tenders: readonly Tender[],
): Pick<ReceiptSnapshot, 'paymentMethod' | 'paymentMethodName' | 'tendered' | 'change' | 'payments'> {
  const rows = tenders.map((tender) => ({
    method: tender.method,
    name: tender.custom_method_name,
    amount: tender.amount,
    tendered: tender.tendered_amount,
    change: tender.change_amount,
  }));
  const [first, second] = rows;
  if (second) return { paymentMethod: first!.method, payments: rows };
  return {
    paymentMethod: first?.method ?? 'cash',
    paymentMethodName: first?.name,
    tendered: first?.tendered,
    change: first?.change,
  };
}
