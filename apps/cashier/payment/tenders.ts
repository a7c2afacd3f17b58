import type { Tender } from '@meradin/wire/bills/bills';
import { type PaymentChoice, paymentFields } from './paymentChoice';
import type { ReceiptSnapshot, ReceiptTender } from './receiptSnapshot';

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

/** Written down for a customer, who pays another day. The rest of the bill may be paid now. */
export const owedOf = (tenders: readonly Tender[]): number =>
  amountOf(tenders.filter(({ method }) => method === 'tab'));
export const isOwed = (tenders: readonly Tender[]): boolean => owedOf(tenders) > 0;

/** A bill of nothing puts nothing into the drawer. */
export const cashInTender = (tenders: readonly Tender[]): boolean =>
  tenders.some(({ method, tendered_amount = 0 }) => method === 'cash' && tendered_amount > 0);

/** What a receipt says about them, and about what was paid ahead for the bill. */
export function receiptTenders(
  tenders: readonly Tender[],
  paidAhead = 0,
): Pick<ReceiptSnapshot, 'paymentMethod' | 'paymentMethodName' | 'tendered' | 'change' | 'payments'> {
  const rows = tenders.map(
    (tender): ReceiptTender => ({
      method: tender.method,
      name: tender.custom_method_name,
      amount: tender.amount,
      tendered: tender.tendered_amount,
      change: tender.change_amount,
    }),
  );
  const [first, second] = rows;
  if (paidAhead > 0) {
    const rest = rows.filter(({ amount }) => amount > 0);
    const payments = [{ method: '', amount: paidAhead, deposit: true }, ...rest];
    return { paymentMethod: first?.method ?? 'cash', payments };
  }
  if (second) return { paymentMethod: first!.method, payments: rows };
  return {
    paymentMethod: first?.method ?? 'cash',
    paymentMethodName: first?.name,
    tendered: first?.tendered,
    change: first?.change,
  };
}

/** Somebody else may have taken over what the customer owes. */
export const withDebtor = (
  label: string,
  { method }: ReceiptTender,
  { debtorName }: ReceiptSnapshot,
): string => (method === 'tab' && debtorName ? `${label}, ${debtorName}` : label);

/** How the guest has paid in all, and what went back. */
export function paidOn(receipt: ReceiptSnapshot): { rows: readonly ReceiptTender[]; back: number } {
  const { paymentMethod: method, paymentMethodName: name, tendered, total } = receipt;
  const rows = receipt.payments ?? [{ method, name, tendered, amount: total }];
  const given = rows.reduce((sum, row) => sum + (row.tendered ?? row.amount), 0);
  return { rows, back: Math.max(0, given - total) };
}
