import type { MovementPurpose } from '@meradin/wire/shift/tillMovements';
import { useEffect, useMemo, useState } from 'react';
import { useTillPairing } from '../../../api/outlet/useTillOutlet';
import { fetchServiceStaff, type ServiceStaff } from '../../../api/service/serviceStaff';
import { type AdvanceBalance, fetchStaffAdvances } from '../../../api/shift/staffAdvances';
import { listStaff, type StaffMember, useCachedStaff } from '../../../api/team/staff';

/** Somebody who takes money in advance, or pays it back. */
export interface AdvancePerson {
  id: string;
  name: string;
  /** As a movement names them. */
  person: Pick<MovementPurpose, 'staff_user_id' | 'service_staff_id' | 'person_name'>;
  /** Undefined while it is not known. */
  owedMinor?: number | undefined;
}

interface Team {
  staff: readonly StaffMember[];
  /** Those who serve customers; some of them also sign in. */
  serving: readonly Pick<ServiceStaff, 'id' | 'name' | 'user_id' | 'linked_owner' | 'archived_at'>[];
}

/** Whoever isn't in the team is known by name alone. */
const idOfName = (name: string) => `name:${name.trim().toLowerCase()}`;

/** Everybody but the owners, whose money it is, and whoever else owes something; with `owingFirst`, those who owe most lead the list. */
export function mergeAdvancePeople(
  { staff, serving }: Team,
  balances: readonly AdvanceBalance[] | undefined,
  owingFirst = false,
): AdvancePerson[] {
  const owedBy = new Map(
    balances?.map(({ staff_user_id, service_staff_id, balance_minor }) => [
      staff_user_id ?? service_staff_id,
      balance_minor,
    ]),
  );
  const inTeam = new Set(staff.map(({ id }) => id));
  const people = [
    ...staff
      .filter(({ archivedAt, role }) => !archivedAt && role !== 'owner')
      .map(({ id, displayName: name }) => ({ id, name, person: { staff_user_id: id, person_name: name } })),
    ...serving
      .filter(
        ({ archived_at, user_id, linked_owner }) =>
          !archived_at && !linked_owner && !inTeam.has(user_id ?? ''),
      )
      // Whoever serves on without a PIN still is who they were.
      .map(({ id, name, user_id }) => ({
        id: user_id ?? id,
        name,
        person: { ...(user_id ? { staff_user_id: user_id } : { service_staff_id: id }), person_name: name },
      })),
  ].map((each) => ({ ...each, owedMinor: balances && (owedBy.get(each.id) ?? 0) }));
  const isListed = new Set(people.map(({ id }) => id));
  const others = (balances ?? []).flatMap((balance): AdvancePerson[] => {
    const { staff_user_id, service_staff_id, person_name, balance_minor: owedMinor } = balance;
    const id = staff_user_id ?? service_staff_id;
    if (!id)
      return person_name
        ? [{ id: idOfName(person_name), name: person_name, person: { person_name }, owedMinor }]
        : [];
    // Whoever has left the team takes nothing in advance any more, and still owes what they took.
    if (!owingFirst || isListed.has(id) || !balance.name) return [];
    const person = {
      ...(staff_user_id ? { staff_user_id } : { service_staff_id }),
      person_name: balance.name,
    };
    return [{ id, name: balance.name, person, owedMinor }];
  });
  const byName = (a: AdvancePerson, b: AdvancePerson) => a.name.localeCompare(b.name, 'id');
  return [...people, ...others].sort(
    (a, b) => (owingFirst ? (b.owedMinor ?? 0) - (a.owedMinor ?? 0) : 0) || byName(a, b),
  );
}

export const personIdOf = ({ staff_user_id, service_staff_id }: MovementPurpose): string | undefined =>
  staff_user_id ?? service_staff_id;

export const choiceOf = (purpose: MovementPurpose): string | undefined =>
  personIdOf(purpose) ?? (purpose.person_name && idOfName(purpose.person_name));

export function useAdvancePeople(owingFirst: boolean): AdvancePerson[] {
  const outletId = useTillPairing()?.outletId;
  const staff = useCachedStaff();
  const [serving, setServing] = useState<readonly ServiceStaff[]>([]);
  const [balances, setBalances] = useState<AdvanceBalance[]>();
  useEffect(() => {
    let isShown = true;
    const read = <T>(asked: Promise<T>, show: (found: T) => void) =>
      // Without them there are other names to choose from.
      asked.then(
        (found) => isShown && show(found),
        () => undefined,
      );
    void read(fetchStaffAdvances(), setBalances);
    if (outletId) void read(fetchServiceStaff(outletId), setServing);
    listStaff().catch(() => undefined);
    return () => {
      isShown = false;
    };
  }, [outletId]);
  return useMemo(
    () => mergeAdvancePeople({ staff: staff ?? [], serving }, balances, owingFirst),
    [staff, serving, balances, owingFirst],
  );
}
