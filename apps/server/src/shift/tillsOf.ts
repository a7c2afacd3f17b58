import { devices, users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { type ShiftRow, shiftDevices, tillMovements } from './shiftRows.ts';

/** Who came in last at each till of a shift that has several: each may have a drawer of its own. */
export function tillsOf(db: Db, shift: ShiftRow): { tills?: string[] } {
  const tills = db
    .list(shiftDevices, { shift_id: shift.id }, { order: 'joined_at' })
    .filter(({ device_id }) => isStillCounted(db, shift, device_id))
    .map(({ device_id }) => {
      const opener = device_id === shift.device_id ? shift.cashier_user_id : undefined;
      const person = db.find(devices, device_id)?.last_user_id ?? opener;
      return (person && db.find(users, person)?.display_name) || '';
    });
  return tills.length > 1 ? { tills } : {};
}

/** The drawer of a broken tablet is that of the one which took its place, unless it had brought one of its own. */
const isStillCounted = (db: Db, { id: shift_id }: ShiftRow, device_id: string): boolean =>
  !db.find(devices, device_id)?.removed_at ||
  db
    .list(tillMovements, { shift_id, device_id })
    .some(({ purpose, voided_at }) => purpose?.kind === 'opening_float' && !voided_at);
