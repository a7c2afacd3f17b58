/*
 * Checks which modules and titipan settings an outlet gets from its business type, when it is
 * opened, when its type changes and when a module is released later. Those tests use a shared
 * server and run its timer by hand. One test goes through the type list itself, and the last two
 * run the `outlets` table's update steps on a bare database in memory.
 */
import { BUSINESS_TYPES } from '@meradin/domain/outlet/businessType';
import { OUTLET_MODULES } from '@meradin/wire/outlet/outletModules';
import { DatabaseSync } from '@photostructure/sqlite';
import { afterAll, afterEach, expect, test } from 'vitest';
import { startTestServer } from '../testing/startTestServer.ts';
import { outlets } from './outlets.ts';
import { typeSetupOf } from './typeSetups.ts';

const server = await startTestServer();
afterAll(() => server.close());

/**
 * This is the very object that `offerModules` reads, not a copy, so deleting `released` here makes
 * the module unreleased for the server too.
 */
const queue: { released?: true } = OUTLET_MODULES.antrian;
// The object is shared by the tests in this file, so the flag is put back even after a test that
// failed halfway.
afterEach(() => {
  queue.released = true;
});

test('a new business starts with what its type recommends and what can be used', async () => {
  const cafe = await server.business({ outlet: { business_type: 'coffee_shop' } });
  const barber = await server.business({ outlet: { vertical: 'service', business_type: 'barbershop' } });
  // The café starts with an empty list and gets only what is recommended. The barber starts with
  // 'jual_melebihi_stok' because of its vertical, and the recommended modules are added behind it.
  expect([cafe.outlet.modules, barber.outlet.modules]).toEqual([
    ['buku_menu'],
    ['jual_melebihi_stok', 'antrian', 'booking'],
  ]);
});

test('a workshop asks for the plate of what is left there, until its owner chooses otherwise', async () => {
  const { owner, outlet } = await server.business({
    outlet: { vertical: 'service', business_type: 'bengkel_motor' },
  });
  const path = `/v1/outlets/${outlet.id}/titipan-settings`;
  expect((await owner.get(path)).body).toMatchObject({ ref_field: 'plate' });
  await owner.patch(path, { ref_field: 'none' });
  expect((await owner.get(path)).body).toMatchObject({ ref_field: 'none' });
});

test.each([
  ['reparasi_sepatu', undefined],
  ['penitipan_hewan', false],
])('a new %s counts what is left there: %s', async (business_type, counts) => {
  const { owner, outlet } = await server.business({ outlet: { vertical: 'service', business_type } });
  const { body } = await owner.get(`/v1/outlets/${outlet.id}/titipan-settings`);
  expect([body.nota_prefix, body.counts_bags]).toEqual(['TTP', counts]);
});

test('phones that were first taken for shoes are not counted', async () => {
  const { owner, outlet } = await server.business({
    outlet: { vertical: 'service', business_type: 'reparasi_sepatu' },
  });
  // The first type left `counts_bags` unset, so the false below can only come from this change of
  // type.
  await owner.post(`/v1/outlets/${outlet.id}/type-setup`, { business_type: 'servis_hp' });
  const { body } = await owner.get(`/v1/outlets/${outlet.id}/titipan-settings`);
  expect(body).toMatchObject({ counts_bags: false });
});

test('what is released later comes on once, and stays off when the owner switches it off', async () => {
  delete queue.released;
  const { db, outlet, owner } = await server.business({
    outlet: { vertical: 'service', business_type: 'barbershop' },
  });
  const modules = () => db.get(outlets, outlet.id).modules;
  // Nothing new is released yet, and 'booking' was already offered at the opening, so this run
  // changes nothing.
  server.timer.run();
  expect(modules()).toEqual(['jual_melebihi_stok', 'booking']);
  queue.released = true;
  server.timer.run();
  // It stands last, unlike in a new business, because modules offered later are appended to those
  // the outlet has.
  expect(modules()).toEqual(['jual_melebihi_stok', 'booking', 'antrian']);
  await owner.put(`/v1/outlets/${outlet.id}/modules/antrian`, { enabled: false });
  server.timer.run();
  // The record of offered modules still holds 'antrian', so the timer doesn't bring it back.
  expect(modules()).toEqual(['jual_melebihi_stok', 'booking']);
});

test('an outlet from before had the choice already', async () => {
  const { db, outlet } = await server.business();
  // Inserting the row directly skips the opening, so this outlet has no record of what it was
  // offered. 'buku_menu' then counts as offered before, and its list stays empty although its type
  // recommends it.
  const old = db.insert(outlets, {
    ...outlet,
    id: crypto.randomUUID(),
    business_type: 'coffee_shop',
    modules: [],
  });
  server.timer.run();
  expect(db.get(outlets, old.id).modules).toEqual([]);
});

test.each(BUSINESS_TYPES)('$slug has only modules of its kind', ({ slug, vertical }) => {
  const { modules, recommended } = typeSetupOf(slug)!;
  expect(modules).toEqual(expect.arrayContaining(recommended));
  // The key is in the pair only so that a failure names the module; it is the list of verticals
  // that has to match.
  for (const key of modules)
    expect([key, OUTLET_MODULES[key].verticals]).toContainEqual(expect.arrayContaining([vertical]));
});

test('a restaurant that sold on below its count is not asked about it after the update', () => {
  const sql = new DatabaseSync(':memory:');
  sql.exec(`CREATE TABLE outlets (tenant_id, id, vertical, modules, uses_kds, kitchen_print_mode, kitchen_ticket_order);
    CREATE TABLE stock_levels (tenant_id, outlet_id, quantity);
    INSERT INTO outlets (tenant_id, id, vertical, modules) VALUES ('a', 'counts', 'fnb', '["buku_menu"]'), ('a', 'sold on', 'fnb', '["buku_menu"]'),
      ('a', 'never said', 'fnb', NULL), ('a', 'shop', 'retail', '[]');
    INSERT INTO stock_levels VALUES ('a', 'counts', '0'), ('a', 'sold on', '-2'), ('a', 'shop', '-2');`);
  // The steps run in the order in which the table lists them, on rows that are already there.
  for (const step of Object.values(outlets.options.steps!)) sql.exec(step);
  const sellsOn = sql
    .prepare(`SELECT id FROM outlets WHERE modules LIKE '%jual_melebihi_stok%' ORDER BY id`)
    .all();
  // 'counts' stands at 0, which isn't below its count, so it is left out. 'shop' is at -2 but is
  // retail, and the step leaves it alone. 'never said' has no list of modules at all and gets one.
  expect(sellsOn.map(({ id }) => id)).toEqual(['never said', 'sold on']);
});

test('a kitchen whose own tablet prints has the same tickets after the update', () => {
  const sql = new DatabaseSync(':memory:');
  sql.exec(`CREATE TABLE outlets (tenant_id, id, vertical, modules, uses_kds, kitchen_print_mode, kitchen_ticket_order);
    CREATE TABLE stock_levels (tenant_id, outlet_id, quantity);
    INSERT INTO outlets (id, uses_kds, kitchen_print_mode, kitchen_ticket_order) VALUES
      ('by tablet', 1, 'kitchen_device', NULL), ('chosen', 1, 'kitchen_device', 'entry'), ('by till', 1, 'cashier', NULL),
      ('without a display', 0, 'kitchen_device', NULL), ('new', NULL, NULL, NULL);`);
  for (const step of Object.values(outlets.options.steps!)) sql.exec(step);
  const sorted = sql.prepare(`SELECT id FROM outlets WHERE kitchen_ticket_order = 'category'`).all();
  // Only this row has a display, prints from the kitchen's device and has no order chosen yet.
  // Each of the others fails at least one of these, and 'chosen' keeps its 'entry'.
  expect(sorted).toEqual([{ id: 'by tablet' }]);
});
