import type { UserRow } from './identity.ts';
import { refuse } from './refusal.ts';
import { worksAt } from './rights.ts';
import type { Db } from './store/store.ts';
import { type Table, tableNamed } from './store/table.ts';

/** What names no outlet holds at all of them. */
export const outletsOrAll = (db: Db, ids: readonly string[]): readonly string[] =>
  ids.length > 0
    ? ids
    : db.list(tableNamed('outlets') as Table<{ id: string }, 'business'>).map(({ id }) => id);

/** Whether something holds at outlets, and none of them is where this person works. */
export const isElsewhere = (person: UserRow, ids: readonly string[]): boolean =>
  ids.length > 0 && !ids.some((id) => worksAt(person, id));

export function refuseElsewhere(person: UserRow, ids: readonly string[]): void {
  if (isElsewhere(person, ids)) refuse(403, 'outlet_not_accessible');
}

/** Somebody decides about the outlets where they work, and leaves the others as they are. */
export function keepOthers(person: UserRow, before: readonly string[], after: readonly string[]): void {
  const changed = [
    ...before.filter((id) => !after.includes(id)),
    ...after.filter((id) => !before.includes(id)),
  ];
  if (!changed.every((id) => worksAt(person, id))) refuse(403, 'outlet_not_accessible');
}
