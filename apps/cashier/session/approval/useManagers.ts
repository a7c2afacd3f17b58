import { useEffect, useState } from 'react';
import { listStaff, type StaffMember } from '../../api/staff';
import { type StaffRoleLabel, staffRoleFromServer } from '../staffRoles';

/** Someone who can be asked for an approval. */
export interface ManagerChoice {
  userId: string;
  name: string;
  role: StaffRoleLabel;
}

export const managersOf = (staff: readonly StaffMember[]): ManagerChoice[] =>
  staff
    .filter(({ role, archivedAt }) => !archivedAt && (role === 'manager' || role === 'owner'))
    .map(({ id, displayName, role }) => ({ userId: id, name: displayName, role: staffRoleFromServer(role) }));

/** Who may approve here; nobody until the staff is known. */
export function useManagers(): ManagerChoice[] {
  const [managers, setManagers] = useState<ManagerChoice[]>([]);
  useEffect(() => {
    let isGone = false;
    listStaff().then(
      (staff) => !isGone && setManagers(managersOf(staff)),
      (error) => console.warn('approval: the managers are not known', error),
    );
    return () => {
      isGone = true;
    };
  }, []);
  return managers;
}
