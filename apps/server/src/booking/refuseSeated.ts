import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { floorTables } from '../tables/tables.ts';

/** Says where guests sit whom another till has seated. */
export function refuseSeated(db: Db, name: string, tableId: string | null): void {
  const table = db.find(floorTables, tableId);
  if (table) refuse(409, 'guests_seated', { details: { name, code: table.code } });
}
