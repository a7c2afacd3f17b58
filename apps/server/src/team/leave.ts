import { devices, type UserRow, users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';

/** Somebody works here no more: neither do the devices that only they have used, such as their own phone. */
export function leaveTeam(db: Db, person: UserRow, now: string): UserRow {
  for (const { id, people } of db.list(devices, { removed_at: null })) {
    if (people?.length && people.every((user) => user === person.id))
      db.update(devices, id, { removed_at: now });
  }
  return db.update(users, person.id, { archived_at: person.archived_at ?? now });
}
