import { askedMode, canAsk } from '@meradin/domain/access/askable';
import { type CapabilityKey, MATRIX } from '@meradin/domain/access/matrix';
import { defaultMode, isModal } from '@meradin/domain/access/permissions';
import { ROLES, type Role } from '@meradin/domain/access/roles';
import {
  type CapabilityMode,
  RolePermissionChanges,
  RolePermissions,
} from '@meradin/wire/team/rolePermissions';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { decidedModeId, decidedModes } from '../core/rights.ts';
import type { Db } from '../core/store/store.ts';
import { noteSetting } from '../outlet/noteSetting.ts';

const CAPABILITIES = Object.keys(MATRIX) as CapabilityKey[];

export const rolePermissionRoutes = resource('role_permissions', (route) => {
  route.get(
    '/v1/role-permissions',
    { who: { everybody: 'Each till shows what its people may do.' }, answer: RolePermissions },
    ({ db }) => permissionsOf(db),
  );

  route.patch(
    '/v1/role-permissions',
    {
      body: RolePermissionChanges,
      answer: RolePermissions,
      who: { can: 'settings.permissions.manage' },
      tells: 'settings_changed',
    },
    (call) => {
      const { db, body } = call;
      const before: Record<string, string> = {};
      const after: Record<string, string> = {};
      for (const { role, capability, mode } of body.changes) {
        const isOpen = ROLES.includes(role as Role) && role !== 'owner' && role !== 'admin';
        if (!isOpen) refuse(422, 'role_not_changeable', { details: { role } });
        if (!Object.hasOwn(MATRIX, capability))
          refuse(422, 'capability_unknown', { details: { capability } });
        // Only for cancelling lines does the till ask for one's own PIN, and for some things for nobody's.
        const isAsked = mode === 'self_pin' ? isModal(capability as CapabilityKey) : canAsk(capability);
        if (['self_pin', 'approval'].includes(mode) && !isAsked) refuse(422, 'mode_not_allowed');
        const id = decidedModeId(role, capability);
        const right = `${role}:${capability}`;
        before[right] =
          db.find(decidedModes, id)?.mode ?? defaultMode(role as Role, capability as CapabilityKey);
        after[right] = mode;
        db.put(decidedModes, { id, role, capability, mode });
      }
      noteSetting(call, 'rights_changed', { before, after, fields: Object.keys(after) });
      return permissionsOf(db);
    },
  );
});

function permissionsOf(db: Db): RolePermissions {
  const decided = db.list(decidedModes);
  const modes = new Map(decided.map(({ id, mode }) => [id, mode]));
  const modeOf = (role: Role, capability: CapabilityKey): CapabilityMode =>
    askedMode(capability, modes.get(decidedModeId(role, capability)) ?? defaultMode(role, capability));
  return {
    rows: CAPABILITIES.map((key) => ({
      key,
      roles: Object.fromEntries(ROLES.map((role) => [role, modeOf(role, key) === 'allow'])),
      pin_roles: ROLES.filter((role) => ['approval', 'self_pin'].includes(modeOf(role, key))),
    })),
    modes: Object.fromEntries(
      [...new Set(decided.map(({ capability }) => capability as CapabilityKey))].map((key) => [
        key,
        { configured: true, modes: Object.fromEntries(ROLES.map((role) => [role, modeOf(role, key)])) },
      ]),
    ),
  };
}
