import type { LineCancelSettings } from '@meradin/domain/access/lineCancel';
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { type CapMode, roleCanWithPin } from '@meradin/domain/access/permissions';
import type { RoleKey } from '@meradin/domain/access/roles';
import { roleFromLabel } from '../staffRoles';
import type { StaffPinSession } from '../types';
import { lineCancelSettingsFrom, resolveCapConfigured, resolveCapMode, roleHolds } from './capModes';
import { getEffectiveMatrix, getModalSettings } from './rolePermissions';

/** Records of older versions have only a label. */
export type RoleOfSession = Partial<Pick<StaffPinSession, 'role' | 'roleKey'>> | null | undefined;

export const roleForSession = (session: RoleOfSession): RoleKey =>
  session?.roleKey || roleFromLabel(session?.role ?? '');

export const roleCan = (role: RoleKey, capability: CapabilityKey): boolean =>
  roleHolds(getEffectiveMatrix(), role, capability);
export const sessionCan = (session: RoleOfSession, capability: CapabilityKey): boolean =>
  roleCan(roleForSession(session), capability);

/** Whether a manager's PIN is enough for what the role may not do alone. */
export const sessionNeedsPin = (session: RoleOfSession, capability: CapabilityKey): boolean =>
  roleCanWithPin(roleForSession(session), capability);

export const capMode = (capability: CapabilityKey, role: RoleKey): CapMode =>
  resolveCapMode(getModalSettings(), getEffectiveMatrix(), role, capability);
export const sessionCapMode = (session: RoleOfSession, capability: CapabilityKey): CapMode =>
  capMode(capability, roleForSession(session));

/** Whether somebody's PIN lets others do it, by the server's own rule. What names no right is for managers. */
export const roleMayApprove = (role: RoleKey, capability: CapabilityKey | undefined): boolean =>
  capability
    ? ['allow', 'self_pin'].includes(capMode(capability, role))
    : role === 'manager' || role === 'owner';

export const capConfigured = (capability: CapabilityKey): boolean =>
  resolveCapConfigured(getModalSettings(), capability);

export const getLineCancelSettings = (): LineCancelSettings => lineCancelSettingsFrom(getModalSettings());
