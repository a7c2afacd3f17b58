/*
 * Pays an open bill through `closeAndPayTab` as one entry, whose body repeats the id and time of
 * the new write so that both name the same payment.
 */
import type { CloseOrder } from '@meradin/wire/bills/orderPayments';
import { newWrite } from '../write/newWrite';
import { closeAndPayTab } from './tabsClose';

/** Somebody pays all of an open bill. */
export function payTab(localOrderId: string, paid: Omit<CloseOrder, 'client_event_id'>) {
  const write = newWrite();
  const about = { client_event_id: write.clientEventId, client_created_at: write.clientCreatedAt };
  const entry = { kind: 'closeAndPay', ...write, localOrderId, body: { ...about, ...paid } } as const;
  return closeAndPayTab(entry, false);
}
