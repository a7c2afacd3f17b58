import { askedMode } from '@meradin/domain/access/askable';
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { type CapMode, defaultMode } from '@meradin/domain/access/permissions';
import { roleFromServer } from '@meradin/domain/access/roles';
import { CapabilityMode } from '@meradin/wire/team/rolePermissions';
import Type from 'typebox';
import type { UserRow } from './identity.ts';
import type { Db } from './store/store.ts';
import { table } from './store/table.ts';
import { asHeard } from './then.ts';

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
  { remembers: 'tills' },
);

export const decidedModeId = (role: string, capability: string) => `${role} ${capability}`;

/** What a role, as the server names it, may do in this business. */
export function modeOf(db: Db, role: string, capability: CapabilityKey): CapMode {
  const key = roleFromServer(role);
  const decided = asHeard(db, decidedModes, decidedModeId(key, capability))?.mode;
  return askedMode(capability, decided ?? defaultMode(key, capability));
}

/** Whether somebody's role holds a capability outright; `asked` gets to know which were looked at. */
export const canIn =
  (db: Db, user: UserRow | null, asked: Set<CapabilityKey>) =>
  (capability: CapabilityKey): boolean => {
    asked.add(capability);
    return user !== null && modeOf(db, user.role, capability) === 'allow';
  };

/** Whether a person may work at an outlet. */
export const worksAt = ({ outlet_ids }: UserRow, outletId: string): boolean =>
  outlet_ids.length === 0 || outlet_ids.includes(outletId);
