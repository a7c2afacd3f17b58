/*
 * Opens all sample businesses once on a testing server and checks what they contain: sign-ins,
 * rental setup, shifts, stock and times that lie ahead. Most checks collect offending rows or
 * names across the businesses and expect an empty list, so a failure shows what is wrong. The
 * tests share one server, and the last one moves every outlet to another time zone, so a test that
 * relies on the original hours belongs before it.
 */
import { rentalConfigGaps } from '@meradin/domain/rental/setup/configGaps';
import { rentalPajakStatus } from '@meradin/domain/rental/setup/pajakStatus';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { tenants } from '../core/identity.ts';
import { allTables, fieldsNaming, type Table } from '../core/store/table.ts';
import { createServer } from '../createServer.ts';
import { KNOWN_BEGINNINGS } from '../onboarding/beginnings.ts';
import { keepHours } from '../onboarding/keepHours.ts';
import { outlets } from '../outlet/outlets.ts';
import { rentalConfigOf } from '../rental/configStore.ts';
import { rentalSessions } from '../rental/rows.ts';
import { sessionOf } from '../rental/session.ts';
import { openSampleBusinesses, type SampleSignIns } from './openSampleBusiness.ts';

const server = createServer({ testing: true });
afterAll(() => server.close());

/**
 * Filled by the callback that receives the secrets; without this copy the first test would have no
 * names to compare.
 */
const signIns: SampleSignIns[] = [];
// Six businesses with months of sales: a busy machine takes its time.
beforeAll(() => openSampleBusinesses(server.services, (made) => signIns.push(...made)));

test('a new data file has a café, a shop, a laundry, a barber, a gym, and a hall that rents at every hour', () => {
  expect(signIns.map(({ name }) => name)).toEqual([
    'Kopi Serambi',
    'Senja Biliar & Karaoke',
    'Toko Serambi',
    'Cuci Melati',
    'Barber Serambi',
    'Studio Gerak',
  ]);

  // Each tenant has a store of its own, so the hall is found by opening them in turn until one has
  // rentals switched on.
  const { store } = server.services;
  const db = store
    .locate(tenants, {})
    .map((id) => store.business(id))
    .find((each) => rentalConfigOf(each).feature_enabled)!;
  const config = rentalConfigOf(db);
  expect(config.units).toHaveLength(11);
  expect(rentalConfigGaps(config)).toEqual([]);
  const { id } = config.outlets[0]!;
  // The rates are in basis points: 1,000 is 10% and 4,000 is 40%.
  expect(rentalPajakStatus(config, id)).toEqual({ kind: 'collecting', minBp: 1_000, maxBp: 4_000 });
  const sold = config.packages.find(({ name }) => name.includes('es teh'));
  expect(sold?.items).toMatchObject([{ qty: 2 }]);
  const games = db.list(rentalSessions).map((session) => sessionOf(db, session));
  const unpaid = games.filter(({ order_status }) => order_status === 'open');
  // The order counts here, and again for the items below: only the second running game has
  // something on its bill that belongs to no session.
  expect(unpaid.map(({ status }) => status)).toEqual(['running', 'running', 'stopped']);
  // The fries of their package.
  const bought = unpaid.map(
    ({ order_id }) => db.list(orderItems, { order_id, rental_session_id: null }).length,
  );
  expect(bought).toEqual([0, 1, 0]);
});

test('where there are past shifts, all money of those days went through them', () => {
  const { store } = server.services;
  // An outlet without any shift is exempt; where there is at least one, a payment without a shift
  // is reported with its outlet, bill and amount.
  const lost = store.locate(tenants, {}).flatMap((id) =>
    store.business(id).select(
      `SELECT outlets.name, o.order_number, p.amount FROM payments p
         JOIN orders o ON o.id = p.order_id JOIN outlets ON outlets.id = o.outlet_id
       WHERE p.shift_id IS NULL AND EXISTS (SELECT 1 FROM shifts WHERE outlet_id = o.outlet_id)`,
    ),
  );
  expect(lost).toEqual([]);
});

test('the past of their stock leads to what is on the shelves today, and none was ever empty when somebody took from it', () => {
  const { store } = server.services;
  // `told` is the running balance after each move and `summed` the final one. Moves of +10, -12
  // and +5 end at 3 and may match the shelf, yet the lowest balance of -2 is reported. Moves of
  // the same moment count together, as the window takes in rows with equal `at`. The small margins
  // allow for fractions, and the last condition holds the worth of the stock to quantity times
  // average cost. A level without any moves is not looked at.
  const wrong = store.locate(tenants, {}).flatMap((id) =>
    store.business(id).select(
      `WITH told AS (
         SELECT outlet_id, item_variant_id, SUM(quantity) OVER shelf AS there FROM stock_moves
         WINDOW shelf AS (PARTITION BY outlet_id, item_variant_id ORDER BY at)
       ), summed AS (
         SELECT outlet_id, item_variant_id, SUM(quantity) AS there, COUNT(*) AS moves FROM stock_moves GROUP BY 1, 2
       )
       SELECT items.name_localized AS name, level.quantity, summed.there, MIN(told.there) AS least
       FROM stock_levels level JOIN summed USING (outlet_id, item_variant_id)
         JOIN told USING (outlet_id, item_variant_id)
         JOIN item_variants size ON size.id = level.item_variant_id JOIN items ON items.id = size.item_id
       GROUP BY level.id
       HAVING ABS(summed.there - level.quantity) > 0.001 OR least < -0.001
         OR level.avg_micros > 0 AND ABS(level.worth - level.quantity * level.avg_micros / 1e6) > 1`,
    ),
  );
  expect(wrong).toEqual([]);
});

test('each table that is kept by outlet says in `beginnings.ts` how a later outlet begins', () => {
  const { store } = server.services;
  // Finds tables whose own id is that of an outlet. That shows only in stored rows, so such a
  // table goes unnoticed while it is empty.
  const isById = (table: string) =>
    store.statement(`SELECT 1 FROM "${table}" JOIN outlets USING (id) LIMIT 1`).all().length > 0;
  const byOutlet = allTables().filter(
    (table) => table.name !== 'outlets' && (fieldsNaming('outlets', table).length > 0 || isById(table.name)),
  );
  const silent = byOutlet.map(({ name }) => name).filter((name) => !KNOWN_BEGINNINGS.includes(name));
  expect(silent).toEqual([]);
  const names = new Set(allTables().map(({ name }) => name));
  // The other way round: a name in the list that belongs to no table is left over from a renamed
  // or removed one.
  expect(KNOWN_BEGINNINGS.filter((name) => !names.has(name))).toEqual([]);
});

test('whatever was told to somebody for a later hour or day keeps it when the time zone of its outlet is put right', () => {
  /** Counted from the moment that began them, or told by somebody else. */
  const counted =
    /^(former_rows|codes|titipan_estimates)|hold_expires_at|site_requests expires_at|marketplace_orders|temp_out_until/;
  const { store } = server.services;
  const now = new Date().toISOString();
  // What has begun goes on.
  const later = new Date(Date.now() + 12 * 3_600_000).toISOString();
  const publish = () => {};
  const stays = new Set<string>();
  for (const db of store.locate(tenants, {}).map((id) => store.business(id))) {
    // Gathers every text that looks like an ISO time and lies more than twelve hours ahead, keyed
    // by table, field and row id. Such texts sort by time when compared as strings.
    const ahead = () =>
      allTables().flatMap((table) =>
        table.scope === 'server'
          ? []
          : db
              .list(table as Table<{ id: string }, 'business'>)
              .flatMap((row) =>
                Object.entries(row).flatMap(([field, value]): [string, string][] =>
                  /^20..-..-..T/.test(String(value)) && String(value) > later
                    ? [[`${table.name} ${field} ${row.id}`, String(value)]]
                    : [],
                ),
              ),
      );
    const before = ahead();
    // UTC+9, given as 9 × 60 minutes.
    const zone = { timezone: 'Asia/Jayapura', utc_offset_min: 540 };
    for (const outlet of db.list(outlets))
      keepHours({ db, now, publish }, outlet, db.update(outlets, outlet.id, zone));
    // Read again after all outlets have moved, under the same keys, so that each time can be
    // compared with its former self.
    const after = new Map(ahead());
    // Counts as staying only if the row still has exactly the same time; a row that is gone does
    // not. The id is cut off the key, so many rows of one field are reported once, as table and
    // field.
    for (const [name, time] of before)
      if (after.get(name) === time && !counted.test(name)) stays.add(name.replace(/ [^ ]+$/, ''));
  }
  expect([...stays]).toEqual([]);
});
