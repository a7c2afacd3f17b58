import type { Db } from '../core/store/store.ts';
import { employees } from './rows.ts';

/** The list that the tablet at the door shows follows the account: who works at other outlets now clocks in there. */
export function followWorkplaces(
  db: Db,
  userId: string,
  before: readonly string[],
  after: readonly string[],
): void {
  const employee = db.first(employees, { user_id: userId });
  if (!employee) return;
  const kept = employee.outlet_ids.filter((id) => after.includes(id) || !before.includes(id));
  const added = after.filter((id) => !before.includes(id) && !kept.includes(id));
  if (added.length > 0 || kept.length < employee.outlet_ids.length)
    db.update(employees, employee.id, { outlet_ids: [...kept, ...added] });
}
