import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { roleFromServer } from '@meradin/domain/access/roles';
import { isForOutlet } from '@meradin/domain/outlet/isForOutlet';
import { useEffect, useMemo } from 'react';
import { getPairing } from '../../api/device/pairing';
import { listStaff, type StaffMember, useCachedStaff } from '../../api/team/staff';
import { roleMayApprove } from '../permissions/can';
import { useRolePermissions } from '../permissions/rolePermissions';
import type { CachedStaff } from '../pinCache';
import { roleFromLabel, type StaffRoleLabel, staffRoleFromServer } from '../staffRoles';
import { useOfflineManagers } from './offlineManagers';

/** Someone who can be asked for an approval. */
export interface ManagerChoice {
  userId: string;
  name: string;
  role: StaffRoleLabel;
}

/** The managers and owners with a PIN who work at this outlet and may agree to it; nobody until the staff is known. */
export function useManagers(capability?: CapabilityKey): ManagerChoice[] {
  const permissions = useRolePermissions();
  const staff = useCachedStaff();
  useEffect(() => {
    listStaff().catch((error) => console.warn('approval: the managers may have changed', error));
  }, []);
  const here = getPairing()?.outletId ?? '';
  const seen = useOfflineManagers()?.people;
  return useMemo(
    () =>
      withSeen(staff ?? [], seen)
        .filter((person) => isManagerAt(here, person))
        .filter(({ role }) => !permissions || roleMayApprove(roleFromServer(role), capability))
        // The first is picked already, and the owner is seldom there.
        .toSorted((a, b) => Number(a.role === 'owner') - Number(b.role === 'owner'))
        .map(asChoice),
    [staff, seen, here, permissions, capability],
  );
}

type Known = Pick<StaffMember, 'id' | 'displayName' | 'role' | 'archivedAt' | 'hasPin' | 'outletIds'>;

/**
 * The list may be from before somebody chose a PIN, or too old to count. Whoever has typed theirs at this till can do so
 * again, also without a connection.
 */
function withSeen(staff: readonly Known[], seen: readonly CachedStaff[] = []): Known[] {
  const ids = new Set(staff.map(({ id }) => id));
  const typed = new Set(seen.map(({ staffId }) => staffId));
  const others = seen.filter(({ staffId }) => !ids.has(staffId));
  return [
    ...staff.map((person) => (typed.has(person.id) ? { ...person, hasPin: true } : person)),
    ...others.map(({ staffId, staffName, staffRole }) => ({
      id: staffId,
      displayName: staffName,
      role: roleFromLabel(staffRole),
      archivedAt: null,
    })),
  ];
}

const isManagerAt = (outletId: string, { role, archivedAt, hasPin, outletIds }: Known): boolean =>
  !archivedAt &&
  hasPin !== false &&
  (role === 'manager' || role === 'owner') &&
  isForOutlet(outletIds, outletId);

const asChoice = ({ id, displayName, role }: Known): ManagerChoice => ({
  userId: id,
  name: displayName,
  role: staffRoleFromServer(role),
});
