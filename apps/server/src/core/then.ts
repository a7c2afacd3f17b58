import { formerRows } from './store/formerRows.ts';
import type { Db } from './store/store.ts';
import type { Table } from './store/table.ts';

/** When and where something happened that a queue tells of. */
export interface Then {
  at: string;
  /** When its till had last heard from the server: of what was set later, nobody there could know. */
  heardAt: string;
  /** The till that it happened at. */
  deviceId: string | undefined;
}

const thens = new WeakMap<Db, Then>();

/** All that is asked through this very `db` from now on is about that moment. */
export const speakOf = (db: Db, then: Then): void => void thens.set(db, then);

/** Undefined where somebody does it right now. */
export const thenOf = (db: Db): Then | undefined => thens.get(db);

/** A row of a table that `remembers`, as it was at a moment. Undefined where there was none. */
export function rowAt<Row extends { id: string }>(
  db: Db,
  table: Table<Row, 'business'>,
  id: string,
  at: string,
): Row | undefined {
  // One by one: a shop may have changed its receipts often, and each row has the logo.
  const [former] = db.where(
    formerRows,
    'of_table = :table AND row_id = :id AND until > :at ORDER BY until LIMIT 1',
    { table: table.name, id, at },
  );
  return former ? ((former.row as Row | null) ?? undefined) : db.find(table, id);
}

/** By which people are judged: for what a queue brings, as its till knew it, and else as it is. */
export function asHeard<Row extends { id: string }>(
  db: Db,
  table: Table<Row, 'business'>,
  id: string,
): Row | undefined {
  const then = thenOf(db);
  return then ? rowAt(db, table, id, then.heardAt) : db.find(table, id);
}

/** The same for what there always is one of. */
export const getHeard = <Row extends { id: string }>(
  db: Db,
  table: Table<Row, 'business'>,
  id: string,
): Row => asHeard(db, table, id) ?? db.get(table, id);
