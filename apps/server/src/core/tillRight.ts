import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { BusinessCall } from './call.ts';
import { refuse } from './refusal.ts';
import { modeOf } from './rights.ts';

/** For what a till asks PINs for by itself: only a role that may never do it is refused. */
export function requireTillRight({ db, user, isFromQueue }: BusinessCall, capability: CapabilityKey): void {
  if (!isFromQueue && modeOf(db, user.role, capability) === 'deny') {
    refuse(403, 'capability_denied', { details: { capability } });
  }
}
