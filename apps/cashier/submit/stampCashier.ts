import { getStaffSession } from '../session/staffSession';

/** Says whose sale it is: the queue may be sent while someone else works the till. */
export function stampCashier<Body extends object>(body: Body): Body & { cashier_user_id?: string } {
  const person = getStaffSession();
  return person ? { ...body, cashier_user_id: person.staffId } : body;
}
