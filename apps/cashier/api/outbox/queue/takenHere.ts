import { addAmounts } from '@meradin/domain/money/amounts';
import { NO_MONEY } from '@meradin/domain/shift/moneyIn';
import type { Tender } from '@meradin/wire/bills/bills';
import type { OutboxEntry } from './entry';
import { tendersOf } from './tendersOf';

/**
 * Money that came by a code is at the server, whatever a till says of it: it was booked, or goes back from there. And
 * debts, points and the like are only taken once the server books them.
 */
const isHere = ({ method }: Pick<Tender, 'method'>) =>
  method !== 'qris_dynamic' && !NO_MONEY.includes(method);

/** What customers have paid here that only this till knows of: refused, somebody has to give it back. */
export function takenHere(entry: OutboxEntry): number {
  if (entry.kind === 'partialPayment') return isHere({ method: entry.paymentMethod }) ? entry.amountMinor : 0;
  if (entry.kind !== 'closeAndPay' && entry.kind !== 'titipanCollect') return 0;
  const tenders = tendersOf(entry.body).filter(isHere);
  return addAmounts(tenders.map(({ amount }) => amount));
}
