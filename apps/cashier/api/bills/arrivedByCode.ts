import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import type { ActiveOrder } from '@meradin/wire/bills/orders';

/** What has come by codes for the bill of all, without what these payments have taken of it. */
export function arrivedBeside(
  { qris_arrived_minor: arrived = 0 }: ActiveOrder,
  tenders: readonly Pick<Tender, 'method' | 'code_id' | 'amount'>[],
): number | undefined {
  const byCode = tenders.filter(({ method, code_id }) => method === 'qris_dynamic' || code_id);
  return Math.max(0, arrived - addAmounts(byCode.map(({ amount }) => amount))) || undefined;
}
