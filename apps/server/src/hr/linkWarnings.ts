import type { LinkWarning } from '@meradin/wire/hr/employees';
import { users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import type { EmployeeRow } from './rows.ts';

/** Who may still clock in although the team knows them no more, and whose hours go to two names. */
export function linkWarnings(db: Db, rows: readonly EmployeeRow[]): Map<string, LinkWarning> {
  const accounts = new Map(db.list(users).map((user) => [user.id, user]));
  const serving = new Map(db.list(serviceStaff).map((person) => [person.id, person]));
  const linked = rows
    .filter(({ archived_at }) => !archived_at)
    .flatMap(({ id, user_id, service_staff_id }) => {
      const staff = serving.get(service_staff_id ?? '');
      // Somebody who serves and sells is one person, by whichever they were added.
      const person = user_id ?? staff?.user_id ?? service_staff_id;
      const records = [accounts.get(person ?? ''), staff].filter((record) => record !== undefined);
      return person ? [{ id, person, isGone: records.every(({ archived_at }) => archived_at) }] : [];
    });
  const warnings = new Map<string, LinkWarning>();
  for (const { id, person, isGone } of linked) {
    if (isGone) warnings.set(id, 'gone');
    else if (linked.some((other) => other.id !== id && other.person === person)) warnings.set(id, 'double');
  }
  return warnings;
}
