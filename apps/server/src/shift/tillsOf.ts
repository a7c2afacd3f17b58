import { devices, users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { type ShiftRow, shiftDevices } from './shiftRows.ts';

/** Who came in last at each till of a shift that has several: each may have a drawer of its own. */
export function tillsOf(db: Db, shift: ShiftRow): { tills?: string[] } {
  const tills = db.list(shiftDevices, { shift_id: shift.id }, { order: 'joined_at' }).map(({ device_id }) => {
    const opener = device_id === shift.device_id ? shift.cashier_user_id : undefined;
    const person = db.find(devices, device_id)?.last_user_id ?? opener;
    return (person && db.find(users, person)?.display_name) || '';
  });
  return tills.length > 1 ? { tills } : {};
}
