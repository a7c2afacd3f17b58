import { addAmounts } from '@meradin/domain/money/amounts';
import { isTakenAtTill } from '@meradin/domain/shift/moneyIn';
import type { OutboxEntry } from './entry';
import { tendersOf } from './tendersOf';

/** What customers have paid here that only this till knows of: refused, somebody has to give it back. */
export function takenHere(entry: OutboxEntry): number {
  if (entry.kind === 'partialPayment') return isTakenAtTill(entry.paymentMethod) ? entry.amountMinor : 0;
  if (entry.kind !== 'closeAndPay' && entry.kind !== 'titipanCollect') return 0;
  const tenders = tendersOf(entry.body).filter(({ method }) => isTakenAtTill(method));
  return addAmounts(tenders.map(({ amount }) => amount));
}
