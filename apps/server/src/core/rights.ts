import { type CapabilityKey, type CapMode, defaultMode, roleFromServer } from '@meradin/domain';
import { CapabilityMode } from '@meradin/wire/rolePermissions';
import Type from 'typebox';
import type { Db } from './store.ts';
import { table } from './table.ts';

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
