import { isStaffTokenAwaited } from '../http/tokens';
import { getActiveTenant } from '../storage/activeTenant';
import { newClientEventId } from './clientEventId';

/** What every write of this till begins with. */
export function newWrite(clientEventId = newClientEventId()) {
  const now = new Date().toISOString();
  return {
    clientEventId,
    enqueuedAt: now,
    clientCreatedAt: now,
    tenantId: getActiveTenant() ?? undefined,
    // Who came in with an offline PIN works before the server has seen it.
    ...(isStaffTokenAwaited() && { authoredOffline: true }),
  };
}
