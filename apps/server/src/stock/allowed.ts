import type { BusinessCall } from '../core/call.ts';
import { outlets } from '../outlet/outlets.ts';
import { permit } from '../session/approvals.ts';

/** Who agreed to a change of the outlet's stock. One PIN does for everything that is entered together. */
export function allowed(call: BusinessCall, outletId: string): string | null {
  const { id: subject } = call.db.get(outlets, outletId);
  return permit(call, { subject, capability: 'inventory.adjust' })?.approver.id ?? null;
}
