import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useOutlets } from '../api/outlet/useTillOutlet';
import { type StaffMember, useCachedStaff } from '../api/team/staff';
import { useStaffSession } from './staffSession';

/** The person at the till as the list of staff knows them. */
export function useOwnEntry(): StaffMember | undefined {
  const staff = useCachedStaff();
  const person = useStaffSession()?.staffId;
  return staff?.find(({ id }) => id === person);
}

/** Where the person at the till works: the server answers for no other outlet. Empty for all of them. */
export const useOwnOutlets = (): readonly string[] => useOwnEntry()?.outletIds ?? [];

/** The outlets that the person at the till decides about: those where they work. */
export function useOutletsToRun(): readonly Outlet[] {
  const outlets = useOutlets();
  const own = useOwnOutlets();
  return own.length === 0 ? outlets : outlets.filter(({ id }) => own.includes(id));
}
