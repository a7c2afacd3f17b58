import type { Tender } from '@meradin/wire/bills/bills';
import { submitTabPayment } from '../../api/bills/tabsPayment';
import { DisplayError } from '../../api/http/apiError';
import { refreshTitipanBoard } from '../../api/titipan/board';
import { newClientEventId } from '../../api/write/clientEventId';
import type { Translate } from '../../i18n/translate';
import { getStaffSession } from '../../session/staffSession';
import type { Goods } from '../board/goods';

type Owing = Pick<Goods, 'order_id' | 'grand_total_minor' | 'outlet_id' | 'nota_number' | 'customer_name'>;

/** Money for goods that stay here. */
export async function payAhead(
  goods: Owing,
  tender: Tender,
  clientEventId: string,
): Promise<'posted' | 'queued' | 'blocked'> {
  const outcome = await submitTabPayment({
    orderId: goods.order_id,
    tender,
    clientEventId,
    actorUserId: getStaffSession()?.staffId,
    nota: { number: goods.nota_number, customerName: goods.customer_name },
    bill: { bill_total_minor: goods.grand_total_minor, bill_breakdown: {} },
  });
  void refreshTitipanBoard(goods.outlet_id);
  return outcome;
}

/**
 * The same in several ways. What was taken stays taken: a second press, with the same `parts`, goes on with the one that
 * failed, and asks for no other twice.
 */
export async function payAllAhead(
  goods: Owing,
  tenders: readonly Tender[],
  parts: Map<string, string>,
  t: Translate,
): Promise<void> {
  for (const [at, tender] of tenders.entries()) {
    const key = `${at} ${tender.method} ${tender.custom_method_id ?? ''} ${tender.amount}`;
    const clientEventId = parts.get(key) ?? newClientEventId();
    if (clientEventId === 'done') continue;
    parts.set(key, clientEventId);
    const outcome = await payAhead(goods, tender, clientEventId);
    if (outcome === 'blocked') throw new DisplayError(t('titipanForm.payBlocked'));
    parts.set(key, 'done');
  }
}
