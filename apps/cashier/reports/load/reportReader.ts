import { useSyncExternalStore } from 'react';
import { getCachedStaff, type StaffMember, subscribeStaffCache } from '../../api/team/staff';
import { useStaffSession } from '../../session/staffSession';

function useOwnEntry(): StaffMember | undefined {
  const staff = useSyncExternalStore(subscribeStaffCache, getCachedStaff, getCachedStaff);
  const person = useStaffSession()?.staffId;
  return staff?.find(({ id }) => id === person);
}

/** Where the person at the till works: the server answers for no other outlet. Empty for all of them. */
export const useOwnOutlets = (): readonly string[] => useOwnEntry()?.outletIds ?? [];

/**
 * Whose answer it is. People of one role who work at the same outlets are told the same; what one of them has looked
 * at must reach nobody else on this device.
 */
export function useReportReader(): string {
  const session = useStaffSession();
  const own = useOwnEntry();
  if (!session) return '';
  // Before the list of staff has come, only owners are known to work everywhere.
  if (!own && session.roleKey !== 'owner') return session.staffId;
  return [session.roleKey, ...[...(own?.outletIds ?? [])].sort()].join(' ');
}
