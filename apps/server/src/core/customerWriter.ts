import { countAll, perDay } from './attempts.ts';
import { tenants } from './identity.ts';
import type { Sender } from './sender.ts';
import type { Store } from './store/store.ts';

/**
 * Writes to a customer by WhatsApp once the writes are safe, or says that it was too much for one day. Nobody waits for
 * it: the shop can still call.
 */
export type WriteToCustomer = (to: string, text: string) => boolean;

/** Anybody can give a stranger's number, and make us write to it often. */
const TO_ONE = perDay(10, 'messages_limit');
const OF_BUSINESS = perDay(500, 'messages_limit');
/** Whoever signed up today knows few people yet. */
const OF_NEW_BUSINESS = perDay(80, 'messages_limit');
const DAY_MS = 86_400_000;

export function customerWriter(
  { store, sender }: { store: Store; sender: Sender },
  tenantId: string,
  afterCommit: (job: () => void) => void,
): WriteToCustomer {
  return (to, text) => {
    const { created_at } = store.business(tenantId).get(tenants, tenantId);
    const isNew = Date.now() - Date.parse(created_at) < DAY_MS;
    const isAllowed = countAll(store, {
      [`messages to ${to}`]: TO_ONE,
      [`messages of ${tenantId}`]: isNew ? OF_NEW_BUSINESS : OF_BUSINESS,
    });
    if (isAllowed)
      afterCommit(() => void sender.send({ channel: 'whatsapp', to, text }).catch(() => undefined));
    return isAllowed;
  };
}
