import { addAmounts } from '@meradin/domain/money/amounts';
import { devices, users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { type ShiftRow, shiftDevices, tillMovements } from './shiftRows.ts';

/** Who came in last at each till of a shift that has several: each may have a drawer of its own. */
export function tillsOf(db: Db, shift: ShiftRow): { tills?: string[] } {
  const all = db.list(shiftDevices, { shift_id: shift.id }, { order: 'joined_at' }).map(({ device_id }) => {
    const opener = device_id === shift.device_id ? shift.cashier_user_id : undefined;
    const device = db.find(devices, device_id);
    return {
      person: device?.last_user_id ?? opener,
      isGone: Boolean(device?.removed_at),
      hasOwnFloat: hasBroughtFloat(db, shift, device_id),
    };
  });
  // Who goes on at another till, such as after theirs broke, stands at the same drawer.
  const goesOn = (person: string | undefined, at: number) =>
    all.slice(at + 1).some((later) => person && later.person === person && !later.hasOwnFloat);
  const tills = all
    .filter(({ person, isGone, hasOwnFloat }, at) => hasOwnFloat || !(isGone || goesOn(person, at)))
    .map(({ person }) => db.find(users, person)?.display_name || '');
  return tills.length > 1 ? { tills } : {};
}

const floatsIn = (db: Db, { id: shift_id }: ShiftRow) =>
  db
    .list(tillMovements, { shift_id })
    .filter(({ purpose, voided_at }) => purpose?.kind === 'opening_float' && !voided_at);

const hasBroughtFloat = (db: Db, shift: ShiftRow, device_id: string): boolean =>
  floatsIn(db, shift).some((float) => float.device_id === device_id);

export function otherFloats(db: Db, shift: ShiftRow): { other_floats_minor?: number } {
  const other_floats_minor = addAmounts(floatsIn(db, shift).map(({ amount }) => amount));
  return other_floats_minor > 0 ? { other_floats_minor } : {};
}
