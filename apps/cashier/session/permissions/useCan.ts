import type { LineCancelSettings } from '@meradin/domain/access/lineCancel';
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { type CapMode, roleCanWithPin } from '@meradin/domain/access/permissions';
import type { RoleKey } from '@meradin/domain/access/roles';
import { useMemo } from 'react';
import { useSession } from '../SessionContext';
import { roleForSession } from './can';
import { lineCancelSettingsFrom, resolveCapMode, roleHolds } from './capModes';
import { useEffectiveMatrix, useModalSettings } from './rolePermissions';

const useRole = (): RoleKey => roleForSession(useSession({ optional: true })?.session);

/** Whether whoever works the till may do it alone. */
export const useCan = (capability: CapabilityKey): boolean => useRoleCan(useRole(), capability);
export const useRoleCan = (role: RoleKey, capability: CapabilityKey): boolean =>
  roleHolds(useEffectiveMatrix(), role, capability);

/** For screens that ask about many capabilities at once. */
export function useRights(): (capability: CapabilityKey) => boolean {
  const role = useRole();
  const matrix = useEffectiveMatrix();
  return useMemo(() => (capability) => roleHolds(matrix, role, capability), [matrix, role]);
}

/** Whether whoever works the till may usually do it with a manager's PIN, whatever the business has decided. */
export const useNeedsPin = (capability: CapabilityKey): boolean => roleCanWithPin(useRole(), capability);

/** Whether they may do it at all, alone or with a PIN, as the business has decided. For screens that ask about many. */
export function useRightsWithPin(): (capability: CapabilityKey) => boolean {
  const settings = useModalSettings();
  const matrix = useEffectiveMatrix();
  const role = useRole();
  return useMemo(
    () => (capability) => resolveCapMode(settings, matrix, role, capability) !== 'deny',
    [settings, matrix, role],
  );
}

export const useCapMode = (capability: CapabilityKey): CapMode =>
  resolveCapMode(useModalSettings(), useEffectiveMatrix(), useRole(), capability);

export const useIsOwner = (): boolean => useRole() === 'owner';

export function useLineCancelSettings(): LineCancelSettings {
  const settings = useModalSettings();
  return useMemo(() => lineCancelSettingsFrom(settings), [settings]);
}
