import type { Tender } from '@meradin/wire/bills';
import { type PaymentChoice, paymentFields } from './paymentChoice';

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

export const cashInTender = (tenders: readonly Tender[]): boolean =>
  tenders.some(({ method }) => method === 'cash');
