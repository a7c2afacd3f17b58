import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { type AdvanceBalance, fetchStaffAdvances } from '../../api/shift/staffAdvances';
import { getCachedStaff, listStaff, type StaffMember, subscribeStaffCache } from '../../api/team/staff';

/** Somebody who takes money in advance, or pays it back. */
export interface AdvancePerson {
  staffUserId: string;
  name: string;
  /** Undefined while it is not known. */
  owedMinor?: number | undefined;
}

/** Everybody but the owners, whose money it is; with `owingFirst`, those who owe most lead the list. */
export function mergeAdvancePeople(
  staff: readonly StaffMember[],
  balances: readonly AdvanceBalance[] | undefined,
  owingFirst = false,
): AdvancePerson[] {
  const owedBy = new Map(balances?.map(({ staff_user_id, balance_minor }) => [staff_user_id, balance_minor]));
  const people = staff
    .filter(({ archivedAt, role }) => !archivedAt && role !== 'owner')
    .map(({ id, displayName }) => ({
      staffUserId: id,
      name: displayName,
      owedMinor: balances && (owedBy.get(id) ?? 0),
    }));
  const byName = (a: AdvancePerson, b: AdvancePerson) => a.name.localeCompare(b.name, 'id');
  return people.sort((a, b) => (owingFirst ? (b.owedMinor ?? 0) - (a.owedMinor ?? 0) : 0) || byName(a, b));
}

export function useAdvancePeople(owingFirst: boolean): AdvancePerson[] {
  const staff = useSyncExternalStore(subscribeStaffCache, getCachedStaff, getCachedStaff);
  const [balances, setBalances] = useState<AdvanceBalance[]>();
  useEffect(() => {
    let isShown = true;
    // Without them the names are still there to choose from.
    fetchStaffAdvances().then(
      (people) => isShown && setBalances(people),
      () => undefined,
    );
    listStaff().catch(() => undefined);
    return () => {
      isShown = false;
    };
  }, []);
  return useMemo(() => mergeAdvancePeople(staff ?? [], balances, owingFirst), [staff, balances, owingFirst]);
}
