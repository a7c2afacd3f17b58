import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { type CapMode, defaultMode } from '@meradin/domain/access/permissions';
import { roleFromServer } from '@meradin/domain/access/roles';
import { CapabilityMode } from '@meradin/wire/team/rolePermissions';
import Type from 'typebox';
import type { BusinessCall } from './call.ts';
import type { UserRow } from './identity.ts';
import { refuse } from './refusal.ts';
import type { Db } from './store/store.ts';
import { table } from './store/table.ts';

/** What a business has decided for a role; where it has decided nothing, the usual holds. */
export const decidedModes = table(
  'capability_modes',
  Type.Object({
    /** Role and capability. */
    id: Type.String(),
    role: Type.String(),
    capability: Type.String(),
    mode: CapabilityMode,
  }),
);

export const decidedModeId = (role: string, capability: string) => `${role} ${capability}`;

/** What a role, as the server names it, may do in this business. */
export function modeOf(db: Db, role: string, capability: CapabilityKey): CapMode {
  const key = roleFromServer(role);
  return db.find(decidedModes, decidedModeId(key, capability))?.mode ?? defaultMode(key, capability);
}

/** Whether a person may work at an outlet. */
export const worksAt = ({ outlet_ids }: UserRow, outletId: string): boolean =>
  outlet_ids.length === 0 || outlet_ids.includes(outletId);

/** People at the tills and devices keep to their own outlets; the office looks after all of them. */
export function refuseOtherOutlets(
  { caller, can, isFromQueue }: BusinessCall,
  query: unknown,
  body: unknown,
) {
  const { user, device } = caller;
  // Where a device writes, it stands itself, whatever it says.
  const said = [query, user && body] as ({ outlet_id?: string } | null | undefined)[];
  const named = said.flatMap((part) => part?.outlet_id || []);
  const isOther = (outletId: string) => (user ? !worksAt(user, outletId) : device?.outlet_id !== outletId);
  if (named.some(isOther) && !isFromQueue && !can('backoffice.access')) refuse(403, 'outlet_not_accessible');
}
