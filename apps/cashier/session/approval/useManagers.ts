import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { roleFromServer } from '@meradin/domain/access/roles';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { getPairing } from '../../api/device/pairing';
import { getCachedStaff, listStaff, type StaffMember, subscribeStaffCache } from '../../api/team/staff';
import { roleMayApprove } from '../permissions/can';
import { useRolePermissions } from '../permissions/rolePermissions';
import { type StaffRoleLabel, staffRoleFromServer } from '../staffRoles';

/** Someone who can be asked for an approval. */
export interface ManagerChoice {
  userId: string;
  name: string;
  role: StaffRoleLabel;
}

/** The managers and owners with a PIN who work at this outlet and may agree to it; nobody until the staff is known. */
export function useManagers(capability?: CapabilityKey): ManagerChoice[] {
  const permissions = useRolePermissions();
  const staff = useSyncExternalStore(subscribeStaffCache, getCachedStaff, getCachedStaff);
  useEffect(() => {
    listStaff().catch((error) => console.warn('approval: the managers may have changed', error));
  }, []);
  const here = getPairing()?.outletId ?? '';
  return useMemo(
    () =>
      (staff ?? [])
        .filter((person) => isManagerAt(here, person))
        .filter(({ role }) => !permissions || roleMayApprove(roleFromServer(role), capability))
        // The first is picked already, and the owner is seldom there.
        .toSorted((a, b) => Number(a.role === 'owner') - Number(b.role === 'owner'))
        .map(asChoice),
    [staff, here, permissions, capability],
  );
}

const isManagerAt = (outletId: string, { role, archivedAt, hasPin, outletIds = [] }: StaffMember): boolean =>
  !archivedAt &&
  hasPin !== false &&
  (role === 'manager' || role === 'owner') &&
  (outletIds.length === 0 || outletIds.includes(outletId));

const asChoice = ({ id, displayName, role }: StaffMember): ManagerChoice => ({
  userId: id,
  name: displayName,
  role: staffRoleFromServer(role),
});
