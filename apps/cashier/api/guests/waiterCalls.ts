import type { CallWaiter, WaiterCalled } from '@meradin/wire/tables/waiterCalls';
import { apiSend } from '../http/client';
import { streamClientId } from '../stream/streamClientId';

/** Rings at the other tills of the outlet. Rejects when nobody could be asked, or too often. */
export function callWaiterAtTable(tableId: string, reason: CallWaiter['reason']): Promise<WaiterCalled> {
  const body: CallWaiter = { reason, client_id: streamClientId() };
  return apiSend('POST', `/v1/tables/${encodeURIComponent(tableId)}/call-waiter`, body);
}
