import type { LeaveQuery } from '@meradin/wire/team/users';
import { devices, type UserRow, users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { isOwnPhone, usedAloneBy } from '../device/usedAlone.ts';

/**
 * Somebody works here no more, and neither do the devices of their own. Whoever removes them says which these are: a
 * till of the shop goes on, also where nobody else has come in yet.
 */
export function leaveTeam(db: Db, person: UserRow, now: string, { devices: named }: LeaveQuery): UserRow {
  const own = db
    .list(devices, { removed_at: null })
    .filter((device) => usedAloneBy(device) === person.id)
    .filter((device) =>
      named === undefined ? isOwnPhone(db, device) : named.split(',').includes(device.id),
    );
  for (const { id } of own) db.update(devices, id, { removed_at: now });
  return db.update(users, person.id, { archived_at: person.archived_at ?? now });
}
