/*
 * Checks that opening an older data file with `Store` brings its stock into the present shape
 * without losing or inventing any. The first test writes old tables by hand. The others let a
 * `Store` write the file, close it, delete the notes about certain steps from `core_schema`, and
 * open it again, so that those steps run on the rows that were put there. The order of closing and
 * opening matters, because plain SQLite edits the file between two stores. What is expected are
 * sums that can be worked out from the rows of each test.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from '@photostructure/sqlite';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { type ItemRow, items, itemVariants, type VariantRow } from '../catalog/itemRows.ts';
import { Store } from '../core/store/store.ts';
import { bookCount, stockLevels, stockMoves } from './ledger.ts';
import { stockValues, worthAfter } from './worth.ts';

let folder: string;
// Each test gets a folder of its own, so no data file is carried over into the next one.
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'stock-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

// Of the four lines only "sent" has taken goods: "held" and "gone" don't stand on the bill, and
// "paid" belongs to a closed order, whose goods the old level no longer contains.
test('a business that ran before there were moves keeps its stock', () => {
  const file = join(folder, 'old.db');
  const old = new DatabaseSync(file);
  // Both businesses have a level with the id "level" at the same outlet and size, so a step that
  // forgot `tenant_id` in a join would mix them up.
  old.exec(`
    CREATE TABLE items (tenant_id TEXT, id TEXT, reorder_threshold REAL, is_inventory_tracked INTEGER, UNIQUE (tenant_id, id));
    CREATE TABLE item_variants (tenant_id TEXT, id TEXT, item_id TEXT, UNIQUE (tenant_id, id));
    CREATE TABLE orders (tenant_id TEXT, id TEXT, outlet_id TEXT, status TEXT, UNIQUE (tenant_id, id));
    CREATE TABLE order_items (tenant_id TEXT, id TEXT, order_id TEXT, item_variant_id TEXT, quantity REAL,
      kitchen_state TEXT, batch_sent_at TEXT, UNIQUE (tenant_id, id));
    CREATE TABLE stock_levels (tenant_id TEXT, id TEXT, outlet_id TEXT, item_variant_id TEXT, quantity TEXT,
      reorder_threshold REAL, UNIQUE (tenant_id, id));
    INSERT INTO items VALUES ('a', 'donut', NULL, 1);
    INSERT INTO item_variants VALUES ('a', 'size', 'donut');
    INSERT INTO stock_levels VALUES ('a', 'level', 'tebet', 'size', '15.5', 5), ('b', 'level', 'tebet', 'size', '7', 1);
    INSERT INTO orders VALUES ('a', 'open', 'tebet', 'open'), ('a', 'paid', 'tebet', 'closed');
    INSERT INTO order_items VALUES
      ('a', 'sent', 'open', 'size', 3, 'served', '2026-01-01T10:00:00.000Z'),
      ('a', 'held', 'open', 'size', 2, 'held', '2026-01-01T10:00:00.000Z'),
      ('a', 'gone', 'open', 'size', 1, 'cancelled', '2026-01-01T10:00:00.000Z'),
      ('a', 'paid', 'paid', 'size', 4, 'served', '2026-01-01T10:00:00.000Z');
  `);
  old.close();

  // The second start has to find everything as the first one left it. If a step ran again, the 3
  // on the open bill would come off twice, and 9.5 would be left.
  for (const _start of ['first', 'second']) {
    const store = new Store(file);
    const db = store.business('a');
    // 15.5 less the 3 of the line that was sent.
    expect(db.list(stockLevels)[0]?.quantity).toBe('12.5');
    expect(db.list(stockMoves).map(({ kind, quantity, source_id }) => [kind, quantity, source_id])).toEqual([
      ['opening', 15.5, null],
      ['sold', -3, 'sent'],
    ]);
    // Lines of open orders get their id whatever their kitchen state is, even if they have no
    // move. The line of the closed order gets none.
    expect(db.list(orderItems).map((line) => line.stock_line_id)).toEqual([
      'sent',
      'held',
      'gone',
      undefined,
    ]);
    // Moved up from the level, since the item had no threshold of its own.
    expect(db.get(items, 'donut').reorder_threshold).toBe(5);
    expect(store.business('b').list(stockLevels)[0]?.quantity).toBe('7');
    store.close();
  }
});

// Ten pieces each. "Finer" holds because 2,500,000 micros round to the 3 rupiah typed beside them,
// so 2.5 * 10 = 25. "Paid last" takes the 40 of the later delivery over the 20 that was typed,
// which needs a tracked item.
test.each<[name: string, item: Partial<ItemRow>, size: Partial<VariantRow>, paid: number[], worth: number]>([
  ['typed for the item', { unit_cost_minor: 20 }, {}, [], 200],
  [
    'typed finer for the size',
    { unit_cost_minor: 20 },
    { unit_cost_minor: 3, unit_cost_micros: 2_500_000 },
    [],
    25,
  ],
  ['paid last', { unit_cost_minor: 20, is_inventory_tracked: true }, {}, [30, 40], 400],
  ['unknown', {}, {}, [], 0],
])(
  'a shelf of an older version is worth what its goods cost now, %s, and no sale pays for it',
  (_, item, size, paid, worth) => {
    const file = join(folder, 'worth.db');
    const before = new Store(file);
    const at = '2026-01-01T10:00:00.000Z';
    const shelf = { outlet_id: 'tebet', item_variant_id: 'size', turn: 0 };
    const was = before.business('a');
    was.insert(items, { id: 'soap', ...item } as ItemRow);
    was.insert(itemVariants, { id: 'size', item_id: 'soap', ...size } as VariantRow);
    // Has neither `worth` nor an average: the step that fills in the worth looks for null, and an
    // average would go before the prices of the deliveries.
    was.insert(stockLevels, { ...shelf, quantity: '10', last_movement_at: at });
    was.insert(stockMoves, {
      ...shelf,
      at,
      kind: 'opening',
      quantity: 10,
      counted: 10,
      unit_cost_micros: 51_000_000,
    });
    // From January 2 on, after the opening. Each delivery is sold again at its own cost, so the
    // books still hold only the opening: 10 * 51 = 510.
    paid.forEach((cost, day) => {
      const move = { ...shelf, at: `2026-01-0${day + 2}T10:00:00.000Z`, unit_cost_micros: cost * 1_000_000 };
      was.insert(stockMoves, { ...move, kind: 'received', quantity: 1 });
      was.insert(stockMoves, { ...move, kind: 'sold', quantity: -1 });
    });
    before.close();
    const sql = new DatabaseSync(file);
    // Matches the steps with "shel" in their names. The one that deletes levels, "so they have no
    // level", doesn't match; it would take the shelves of the items that aren't tracked here.
    sql.exec("DELETE FROM core_schema WHERE name = 'version' OR name LIKE '%shel%'");
    sql.close();

    const store = new Store(file);
    const db = store.business('a');
    const [level] = db.list(stockLevels);
    expect(level!.worth).toBe(worth);
    // The gap between the goods and the books is booked once, as found: for a worth of 200 that is
    // 200 - 510 = -310.
    expect(db.list(stockValues)).toMatchObject([{ cause: 'found', amount: worth - 510 }]);
    // A later sale at no cost leaves the worth alone and books no second difference.
    expect(worthAfter(db, level!, { at, micros: 0, cause: 'sold' })).toBe(worth);
    expect(db.list(stockValues)).toHaveLength(1);
    store.close();
  },
);

test('deliveries that came after the first sale are on the shelf since the update', () => {
  const file = join(folder, 'before.db');
  const before = new Store(file);
  const rice = { outlet_id: 'tebet', item_variant_id: 'rice' };
  const db = before.business('a');
  const item = { kind: 'good', unit_price_minor: 0, is_sellable: true, name_localized: { 'id-ID': 'Beras' } };
  // Tracking has to be on, as the step only looks at deliveries of tracked items. No level is
  // inserted either, since it passes over shelves that have one.
  const { id: item_id } = db.insert(items, { ...item, is_inventory_tracked: true });
  db.insert(itemVariants, { id: 'rice', item_id, unit_price_minor: 0 });
  const moves = [
    ['sold', -1, null],
    ['received', 10, 15_000],
    ['sold', -2, null],
    ['received', 5, 18_000],
  ] as const;
  // An hour apart, from 10:00 to 13:00. A cost of null stays null, where a product would make it
  // zero.
  for (const [hour, [kind, quantity, cost]] of moves.entries()) {
    const at = `2026-01-01T1${hour}:00:00.000Z`;
    db.insert(stockMoves, { ...rice, at, turn: 0, kind, quantity, unit_cost_micros: cost && cost * 1e6 });
  }
  before.close();
  const old = new DatabaseSync(file);
  old.exec("DELETE FROM core_schema WHERE name = 'version' OR name LIKE 'step stock_levels: %shel%'");
  old.close();

  const store = new Store(file);
  // From the first delivery on: 10 - 2 + 5 = 13. The sale before it is evened out by an opening of
  // 1. The average is (10 * 15,000 + 5 * 18,000) / 15 = 16,000 rupiah.
  expect(store.business('a').list(stockLevels)).toMatchObject([
    { ...rice, quantity: '13', avg_micros: 16_000_000_000, last_movement_at: '2026-01-01T13:00:00.000Z' },
  ]);
  store.close();
});

test('what a first count finds beside an old delivery had been there before', () => {
  const file = join(folder, 'delivered.db');
  const before = new Store(file);
  const rice = { outlet_id: 'tebet', item_variant_id: 'rice' };
  const db = before.business('a');
  const at = '2026-01-01T10:00:00.000Z';
  db.insert(stockMoves, { ...rice, at, turn: 0, kind: 'received', quantity: 24, unit_cost_micros: 1e10 });
  // Without `counted_at`, which is how the steps recognize a shelf that nobody has counted.
  db.insert(stockLevels, { ...rice, quantity: '24', avg_micros: 1e10, worth: 240_000, last_movement_at: at });
  before.close();
  const old = new DatabaseSync(file);
  old.exec("DELETE FROM core_schema WHERE name = 'version' OR name LIKE 'step stock_levels: %first%'");
  old.close();

  const store = new Store(file);
  const now = store.business('a');
  bookCount(now, { ...rice, counted: 34, at: '2026-03-01T10:00:00.000Z' });
  // The 10 that the count finds beyond the 24 go into the opening, which has turn -1 and so comes
  // first. Nothing is left for the count itself to adjust.
  expect(now.list(stockMoves, rice, { order: 'turn' }).map(({ kind, quantity }) => [kind, quantity])).toEqual(
    [
      ['opening', 10],
      ['received', 24],
      ['adjustment', 0],
    ],
  );
  store.close();
});

test.each([
  ['the', 1e10],
  ['a later', null],
])(
  'a first count after the update costs nothing that was sold before the delivery, priced by %s one',
  (_, first) => {
    const file = join(folder, 'uncounted.db');
    const before = new Store(file);
    const rice = { outlet_id: 'tebet', item_variant_id: 'rice' };
    const db = before.business('a');
    const item = {
      kind: 'good',
      unit_price_minor: 0,
      is_sellable: true,
      name_localized: { 'id-ID': 'Beras' },
    };
    const { id: item_id } = db.insert(items, { ...item, is_inventory_tracked: true });
    db.insert(itemVariants, { id: 'rice', item_id, unit_price_minor: 0 });
    const at = '2026-01-02T10:00:00.000Z';
    const known = { ...rice, unit_cost_micros: 1e10 };
    const sold = { ...known, at: '2026-01-01T10:00:00.000Z', cost_source: 'none' } as const;
    // Sold before anything had come, but with a known price: 10 at 10,000 rupiah are already
    // booked as cost.
    db.insert(stockMoves, { ...sold, turn: 1, kind: 'sold', quantity: -10 });
    // Evens out that sale and has no cost yet, which is the state that the step looks for.
    db.insert(stockMoves, {
      ...rice,
      at,
      turn: 2,
      kind: 'opening',
      quantity: 10,
      counted: 0,
      cost_source: 'none',
    });
    const came = { ...known, at, kind: 'received', cost_source: 'last_purchase' } as const;
    db.insert(stockMoves, { ...came, turn: 3, quantity: 14, unit_cost_micros: first });
    db.insert(stockMoves, { ...came, turn: 4, quantity: 10, at: '2026-01-02T11:00:00.000Z' });
    const level = { ...rice, quantity: '24', avg_micros: 1e10, worth: 240_000, last_movement_at: at };
    // Points at the opening by its time and turn, and still waits for a count.
    db.insert(stockLevels, { ...level, counted_at: at, counted_turn: 2, awaits_count: true });
    before.close();
    const old = new DatabaseSync(file);
    old.exec("DELETE FROM core_schema WHERE name = 'version' OR name LIKE 'step stock_levels: %costs once%'");
    old.close();

    const store = new Store(file);
    const now = store.business('a');
    bookCount(now, { ...rice, counted: 14, at: '2026-01-03T10:00:00.000Z' });
    // The 10 that the count misses are those sold before the delivery: 24 - 10 = 14, at 10,000
    // each.
    expect(now.list(stockLevels)).toMatchObject([{ quantity: '14', worth: 140_000 }]);
    // A row here would charge those 10 a second time.
    expect(now.list(stockValues)).toEqual([]);
    store.close();
  },
);
