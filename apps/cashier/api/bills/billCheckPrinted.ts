import { apiSend } from '../http/client';
import { resolveOrderId } from '../outbox/ids/serverIds';
import { isLocalOrderId, newClientEventId } from '../write/clientEventId';

/** Lets everybody see that the guests have their bill. Never fails: the paper is what counts. */
export async function reportBillCheckPrinted(orderId: string | null, total?: number): Promise<void> {
  const bill = orderId && resolveOrderId(orderId);
  if (!bill || isLocalOrderId(bill)) return;
  const body = { client_event_id: newClientEventId(), total_minor: total };
  await apiSend('POST', `/v1/orders/${encodeURIComponent(bill)}/bill-check-printed`, body).catch(
    () => undefined,
  );
}
