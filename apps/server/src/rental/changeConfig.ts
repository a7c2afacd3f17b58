import { proposedDayEnd } from '@meradin/domain/outlet/timeZone';
import { rentalChangeConfig } from '@meradin/domain/rental/changes/changeConfig';
import { openingHoursOf } from '@meradin/domain/rental/setup/openingHours';
import type { RentalConfig, RentalConfigOp } from '@meradin/wire/rental/rentalConfig';
import { itemVariants } from '../catalog/itemRows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { isDayEndGuessed } from '../outlet/firstDayEnd.ts';
import { outlets, tellFollowers } from '../outlet/outlets.ts';
import { floorTables } from '../tables/tables.ts';
import { keepRentalConfig, rentalConfigOf } from './configStore.ts';
import { keepKuotaItems } from './kuotaItems.ts';
import { owesTime } from './session.ts';

/** Applies a batch whole, or refuses it and says which operation is to blame and why. */
export function changeRentalConfig(call: BusinessCall, ops: readonly RentalConfigOp[]): RentalConfig {
  refuseStrangers(call.db, ops);
  refusePlaying(call, ops);
  applyRentalOps(call.db, ops, call.now);
  takeHours(call, ops);
  if (ops.some(({ op }) => op.startsWith('kuota_product.'))) call.publish(null, { kind: 'catalog_changed' });
  return rentalConfigOf(call.db);
}

/** Web orders, reservations and the end of a shift go by the outlet's hours. Who has said them already is left alone. */
function takeHours(call: BusinessCall, ops: readonly RentalConfigOp[]): void {
  const { db, publish } = call;
  for (const { op, data } of ops) {
    if (op !== 'outlet_hours.put') continue;
    const outlet = db.get(outlets, data.outlet_id);
    const opening = openingHoursOf(data.hours);
    if (!opening || typeof (outlet.opens_at ?? outlet.closes_at) === 'string') continue;
    const dayEnd = proposedDayEnd(opening) ?? '';
    // A bar is open for as long as before, whenever its tables close.
    const isLater = dayEnd > (outlet.day_end_cutoff_time ?? '');
    const after = db.update(outlets, outlet.id, {
      opens_at: opening.opens,
      closes_at: opening.closes,
      ...(isLater && isDayEndGuessed(db, outlet) && { day_end_cutoff_time: dayEnd }),
    });
    tellFollowers(call, outlet, after);
    publish(outlet.id, { kind: 'settings_changed' });
  }
}

export function applyRentalOps(db: Db, ops: readonly RentalConfigOp[], now: string): RentalConfig {
  const before = rentalConfigOf(db);
  const tables = db.list(floorTables, { archived_at: null });
  const result = rentalChangeConfig(before, ops, tables, now);
  if ('fault' in result) {
    const { reason, opIndex: op_index, detail } = result.fault;
    const code = reason === 'price_gap' ? 'rental_price_gap' : 'rental_config_invalid';
    refuse(422, code, { reason, op_index, detail });
  }
  keepRentalConfig(db, before, keepKuotaItems(db, before, result.config, now), now);
  return rentalConfigOf(db);
}

const refuseUnknown = (op_index: number): never =>
  refuse(422, 'rental_config_invalid', { reason: 'unknown_reference', op_index, detail: {} });

/** Records of other subjects that an operation names have to exist in this business. */
function refuseStrangers(db: Db, ops: readonly RentalConfigOp[]): void {
  for (const [index, { op, data }] of ops.entries()) {
    if (op === 'unit.put') {
      const table = db.find(floorTables, data.table_id);
      if (!table || (table.archived_at && data.kelas_id)) refuseUnknown(index);
    }
    if (op === 'package.put' && data.items.some((item) => !db.find(itemVariants, item.item_variant_id))) {
      refuseUnknown(index);
    }
  }
}

/** A unit on which somebody plays has to be stopped and paid before it can leave the board. */
function refusePlaying(call: BusinessCall, ops: readonly RentalConfigOp[]): void {
  for (const [op_index, { op, data }] of ops.entries()) {
    if (op !== 'unit.put' || data.kelas_id) continue;
    if (owesTime(call, { table_id: data.table_id })) {
      refuse(422, 'rental_unit_still_playing', { op_index });
    }
  }
}
