import type { LeaveQuery } from '@meradin/wire/team/users';
import type { BusinessCall } from '../core/call.ts';
import { devices, type UserRow, users } from '../core/identity.ts';
import { worksAt } from '../core/rights.ts';
import { isOwnPhone, usedAloneBy } from '../device/usedAlone.ts';
import { stopServing } from '../service/serviceStaff.ts';
import { qrCodes } from '../tables/qrCodeRows.ts';

/**
 * Somebody works here no more, and neither do the devices of their own. Whoever removes them says which these are: a
 * till of the shop goes on, also where nobody else has come in yet.
 */
export function leaveTeam(call: BusinessCall & { query: LeaveQuery }, person: UserRow): UserRow {
  const { db, now, query, user, can } = call;
  const { devices: named, stops_serving, waiter_codes: codes = '' } = query;
  const own = db
    .list(devices, { removed_at: null })
    .filter((device) => usedAloneBy(device) === person.id)
    .filter((device) =>
      named === undefined ? isOwnPhone(db, device) : named.split(',').includes(device.id),
    );
  for (const { id } of own) db.update(devices, id, { removed_at: now });
  if (stops_serving) stopServing(call, person.id);
  // A code has a name and no account: only whoever removes them can say that it is theirs.
  for (const { id, outlet_id } of db.list(qrCodes, { mode: 'waiter', is_active: true })) {
    const isTheirs = codes.split(',').includes(id) && can('settings.tables.manage');
    if (isTheirs && worksAt(user, outlet_id)) db.update(qrCodes, id, { is_active: false });
  }
  return db.update(users, person.id, { archived_at: person.archived_at ?? now });
}
