import { holderOf } from '@meradin/domain/booking/promised';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { rentalUnits } from '../rental/configRows.ts';
import { permit } from '../session/approvals.ts';
import { floorTables } from '../tables/tables.ts';
import { type ReservationRow, reservations } from './rows.ts';

/** The hours of a unit are sold: to keep them for somebody, or to give them up, takes a right of its own. */
export function requireUnitRight(call: BusinessCall, ...tables: (string | null | undefined)[]): void {
  const unit = tables.find((id) => call.db.find(rentalUnits, id));
  if (unit) permit(call, { capability: 'rental.booking.manage', subject: unit });
}

export function tableAt(db: Db, id: string, outletId: string): string {
  const table = db.get(floorTables, id);
  if (table.outlet_id !== outletId || table.archived_at) refuse(422, 'table_unknown');
  return table.id;
}

/** Beside the first one, those that they had before included. What is rented by the hour is booked by itself. */
export function moreTables(
  { db }: BusinessCall,
  {
    outlet_id,
    table_id,
    more_table_ids = [],
  }: Pick<ReservationRow, 'outlet_id' | 'table_id' | 'more_table_ids'>,
  known: readonly string[] = [],
): string[] {
  const isUnit = (id: string) => db.find(rentalUnits, id) !== undefined;
  if (!table_id || isUnit(table_id)) return [];
  const others = more_table_ids.filter((id) => id !== table_id);
  return others.map((id) => {
    if (known.includes(id)) return id;
    return isUnit(id) ? refuse(422, 'table_unknown') : tableAt(db, id, outlet_id);
  });
}

type Wanted = Pick<
  ReservationRow,
  'outlet_id' | 'table_id' | 'more_table_ids' | 'reserved_for' | 'ends_at'
> & { id?: string };

export function takenBy(db: Db, wanted: Wanted): ReservationRow | undefined {
  if (!wanted.table_id) return undefined;
  const { outlet_id } = wanted;
  return holderOf(db.list(reservations, { outlet_id, status: ['booked', 'seated'] }), wanted);
}

/** Nobody is promised a table that others have for the same hours, unless somebody insists; a unit's hours are sold. */
export function refuseTaken(db: Db, wanted: Wanted, isShared = false): void {
  const holder = takenBy(db, wanted);
  if (!holder || (isShared && !wanted.ends_at)) return;
  const { id, contact_name, reserved_for, party_size } = holder;
  refuse(422, 'table_reserved', { holder: { id, contact_name, reserved_for, party_size } });
}
