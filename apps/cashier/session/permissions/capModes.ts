/*
 * Works out how a role may use a capability, from the settings and matrix that are passed in.
 * Nothing is read from a cache here, so the hooks and the plain getters share the same rules and
 * can't disagree. A mode decided for the role comes first, then the defaults or the matrix.
 */
import { askedMode } from '@meradin/domain/access/askable';
import type { LineCancelSettings, ModalSetting } from '@meradin/domain/access/lineCancel';
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import {
  CAP_LINE_CANCEL,
  CAP_LINE_CANCEL_PREPARED,
  type CapMode,
  defaultMode,
  effectiveCan,
  isModal,
  roleCanWithPin,
} from '@meradin/domain/access/permissions';
import { ROLES, type RoleKey } from '@meradin/domain/access/roles';
import type { EffectiveMatrix, ModalSettings } from './rolePermissions';

/** What the business has decided, else what is usual. */
export const roleHolds = (
  matrix: EffectiveMatrix | null,
  role: RoleKey,
  capability: CapabilityKey,
): boolean => (role ? matrix?.[role]?.[capability] : undefined) ?? effectiveCan(role, capability);

export function resolveCapMode(
  settings: ModalSettings | null,
  matrix: EffectiveMatrix | null,
  role: RoleKey,
  capability: CapabilityKey,
): CapMode {
  // Before the settings are looked at: a stored 'deny' can't lock the owner out.
  if (role === 'owner') return 'allow';
  if (role === '') return 'deny';
  const decided = settings?.[capability]?.modes[role];
  // Counts even when `configured` is false; that flag doesn't decide the mode.
  if (decided) return askedMode(capability, decided);
  if (isModal(capability)) return defaultMode(role, capability);
  if (roleHolds(matrix, role, capability)) return 'allow';
  return roleCanWithPin(role, capability) ? askedMode(capability, 'approval') : 'deny';
}

export const resolveCapConfigured = (settings: ModalSettings | null, capability: CapabilityKey): boolean =>
  settings?.[capability]?.configured === true;

export const modalSettingFrom = (
  settings: ModalSettings | null,
  matrix: EffectiveMatrix | null,
  capability: CapabilityKey,
): ModalSetting => ({
  configured: resolveCapConfigured(settings, capability),
  modes: Object.fromEntries(ROLES.map((role) => [role, resolveCapMode(settings, matrix, role, capability)])),
});

/**
 * Without a matrix, roles that have no decided mode get the built-in defaults.
 */
export const lineCancelSettingsFrom = (settings: ModalSettings | null): LineCancelSettings => ({
  cancel: modalSettingFrom(settings, null, CAP_LINE_CANCEL),
  prepared: modalSettingFrom(settings, null, CAP_LINE_CANCEL_PREPARED),
});
