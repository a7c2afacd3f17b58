import { getStaffSession } from '../session/staffSession';

/** Whose sale it is: the queue may be sent while someone else works the till. */
export function cashierStamp(): { cashier_user_id?: string } {
  const person = getStaffSession();
  return person ? { cashier_user_id: person.staffId } : {};
}
