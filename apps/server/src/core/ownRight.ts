import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { BusinessCall } from './call.ts';
import { refuseRight } from './mayCall.ts';

/**
 * For what is set up rather than sold. Nothing is lost when it waits for someone who may do it, so a queue isn't
 * believed: whoever wrote it and proves that holds the right, or else whoever delivers it.
 */
export function requireOwnRight({ can }: BusinessCall, capability: CapabilityKey): void {
  if (!can(capability)) refuseRight(capability);
}
