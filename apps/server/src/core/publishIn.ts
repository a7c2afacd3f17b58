import type { BusinessCall, OpenCall } from './call.ts';
import type { Db } from './store/store.ts';

/** Tells the tills of a business what somebody changed who came to it by a link. */
export const publishIn =
  ({ events, afterCommit }: OpenCall, { tenantId }: Db): BusinessCall['publish'] =>
  (outletId, event) =>
    afterCommit(() => events.publish({ tenantId: tenantId!, outletId, event }));
