import type { Role } from '@meradin/wire/team/users';
import { fetchServiceStaff } from '../../api/service/serviceStaff';
import { putServiceStaff } from '../../api/service/staffWrites';
import { createStaff } from '../../api/team/createStaff';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore, useStore } from '../../platform/createStore';
import { leastUsedColor } from '../../service/people/staffColor';
import { randomPin } from '../../team/newPerson';

/** Somebody who works there. Ids are made with the row: sent again, it makes nobody twice. */
export interface TeamRow {
  id: string;
  /** Of their record among those who serve customers. */
  staffId: string;
  name: string;
  /** At the till; null for whoever only serves. */
  role: Role | null;
  serves: boolean;
  pin: string;
  /** Their account, once it is made. */
  userId?: string;
  isAdded?: boolean;
}

/** In memory only: a PIN is written down nowhere but with the person who gets it. */
const rows = createStore<readonly TeamRow[]>([]);
export const useTeamRows = () => useStore(rows);

interface TypedPerson {
  name: string;
  /** Null for whoever only serves. */
  role: Role | null;
  serves: boolean;
}

/** Whoever sits at the till of a dentist is no dentist. */
const NOBODY: TypedPerson = { name: '', role: 'cashier', serves: false };
/** Whoever stands in the field and wasn't added yet. */
const typed = createStore(NOBODY);
export const useTypedPerson = () => useStore(typed);
export const typePerson = (part: Partial<TypedPerson>) => typed.set((now) => ({ ...now, ...part }));

/** Also for whoever goes on without "Tambah". True when somebody has a new PIN, which has to be read first. */
export function addTypedPerson({ isService }: { isService: boolean }): boolean {
  const { name, role, serves } = typed.get();
  if (!name.trim()) return false;
  addTeamRow(name, role, isService && (serves || !role));
  typePerson({ name: '' });
  return role !== null;
}

/** Owners of a service mostly do the work themselves, until they say otherwise. */
const isOwnerAsked = createStore(false);
export function beginWithOwner(owner: { id: string; name: string }): void {
  if (isOwnerAsked.get()) return;
  isOwnerAsked.set(true);
  setOwnerServes(owner, true);
}

export const forgetTeam = () => {
  isOwnerAsked.set(false);
  rows.set([]);
  typed.set(NOBODY);
};

export const addTeamRow = (name: string, role: Role | null, serves: boolean) =>
  rows.set((all) => [
    ...all,
    {
      id: newClientEventId(),
      staffId: newClientEventId(),
      name: name.trim(),
      role,
      serves,
      pin: role ? randomPin() : '',
    },
  ]);

/** Whoever runs the place may work there, too: otherwise all of it would count as done by the others. */
export const setOwnerServes = (owner: { id: string; name: string }, serves: boolean) =>
  rows.set((all) => [
    ...all.filter(({ role }) => role !== 'owner'),
    ...(serves
      ? [
          {
            id: newClientEventId(),
            staffId: newClientEventId(),
            name: owner.name,
            pin: '',
            role: 'owner' as const,
            serves,
            userId: owner.id,
          },
        ]
      : []),
  ]);
export const removeTeamRow = (id: string) => rows.set((all) => all.filter((row) => row.id !== id));

/** Only places with tables have waiters. */
export function withoutWaiters(): void {
  const asCashier = <Person extends { role: Role | null }>(person: Person): Person =>
    person.role === 'waiter' ? { ...person, role: 'cashier' } : person;
  rows.set((all) => all.map(asCashier));
  typed.set(asCashier);
}

const note = (id: string, change: Partial<TeamRow>) =>
  rows.set((all) => all.map((row) => (row.id === id ? { ...row, ...change } : row)));

/** Makes those who aren't there yet. The first refusal is thrown; who was made before it stays made. */
export async function saveTeam(outletId: string): Promise<void> {
  const missing = rows.get().filter(({ isAdded }) => !isAdded);
  const people = missing.some(({ serves }) => serves)
    ? await fetchServiceStaff(outletId).then(
        (staff) => [...staff],
        () => [],
      )
    : [];
  for (const { id, staffId, name, role, serves, pin, ...row } of missing) {
    let { userId } = row;
    if (role && !userId) {
      const made = await createStaff({
        displayName: name,
        role,
        pin,
        outletIds: [outletId],
        clientEventId: id,
      });
      userId = made.id;
      note(id, { userId });
    }
    // Whoever goes through the setup again may serve there already.
    const isThere = people.some(({ user_id, archived_at }) => user_id && user_id === userId && !archived_at);
    if (serves && !isThere) {
      const person = {
        id: staffId,
        outlet_id: outletId,
        name,
        nickname: null,
        role_label: null,
        color: leastUsedColor(people),
        user_id: userId ?? null,
        linked_owner: false,
        serves,
        regular_days_off: [],
        days: [],
        archived_at: null,
      };
      await putServiceStaff(person);
      people.push(person);
    }
    note(id, { isAdded: true });
  }
}
