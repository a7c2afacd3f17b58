import { tenants } from './identity.ts';
import { firstBusiness } from './ownBusinesses.ts';
import type { Store } from './store/store.ts';

/** How many messages go out in a day, and what they are counted under. */
export interface Share {
  key: string;
  daily: number;
}

/**
 * Anybody can open a business here, call it what they like, and write to strangers until the provider shuts the shop's
 * own mailbox. So all guests of the server share what its first business could spare.
 */
export function shareOf(store: Store, tenantId: string): Share {
  const isOwn =
    firstBusiness(store) === tenantId || store.business(tenantId).get(tenants, tenantId).is_sample;
  return isOwn
    ? { key: `messages of ${tenantId}`, daily: 500 }
    : { key: 'messages of other businesses', daily: 100 };
}
