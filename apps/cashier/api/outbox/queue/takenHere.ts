import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import type { OutboxEntry } from './entry';
import { tendersOf } from './tendersOf';

/** Money that came by a code is at the server, whatever a till says of it: it was booked, or goes back from there. */
const isByCode = ({ method }: Pick<Tender, 'method'>) => method === 'qris_dynamic';

/** What customers have paid here that only this till knows of: refused, somebody has to give it back. */
export function takenHere(entry: OutboxEntry): number {
  if (entry.kind === 'partialPayment')
    return isByCode({ method: entry.paymentMethod }) ? 0 : entry.amountMinor;
  if (entry.kind !== 'closeAndPay' && entry.kind !== 'titipanCollect') return 0;
  const tenders = tendersOf(entry.body).filter((tender) => !isByCode(tender));
  return addAmounts(tenders.map(({ amount }) => amount));
}
