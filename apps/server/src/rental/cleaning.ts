import type { Telling } from '../core/call.ts';
import { floorTables } from '../tables/tables.ts';
import { rentalCategories, rentalKelas, rentalUnits } from './configRows.ts';
import type { RentalSessionRow } from './rows.ts';

type Place = Pick<RentalSessionRow, 'table_id' | 'outlet_id'>;

/** The guests have gone: where the rules of their kind of unit say so, somebody cleans it before the next. */
export function leaveUnit(call: Telling, place: Place): void {
  const { db } = call;
  const unit = db.find(rentalUnits, place.table_id);
  const kelas = unit && db.find(rentalKelas, unit.kelas_id);
  const category = kelas && db.find(rentalCategories, kelas.category_id);
  if (category?.dirty_after_stop === 'always') setCleaning(call, place, 'dirty');
}

/** Whoever lets guests play there has seen that it is clean. */
export const takeUnit = (call: Telling, place: Place): void => setCleaning(call, place, 'clean');

function setCleaning(
  { db, publish }: Telling,
  { table_id, outlet_id }: Place,
  cleaning_status: 'clean' | 'dirty',
): void {
  if (db.get(floorTables, table_id).cleaning_status === cleaning_status) return;
  db.update(floorTables, table_id, { cleaning_status });
  publish(outlet_id, { kind: 'tables_changed' });
}
