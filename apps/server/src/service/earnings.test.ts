/*
 * Checks what staff are owed after sales, refunds, corrections and changes of the deal, mostly
 * through the HTTP routes of a running test server. A test opens a barber shop of its own, sells,
 * and compares `owed()`, which maps names to amounts and leaves out people who are owed nothing.
 * Since earnings are recounted, many tests change something after the sale and expect the old sale
 * to follow. The last test needs no server and runs the SQL step of the earnings table on a small
 * database in memory.
 */
import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { DatabaseSync } from '@photostructure/sqlite';
import { afterAll, expect, test } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { auditEvents } from '../core/audit.ts';
import { outlets } from '../outlet/outlets.ts';
import { aPackage } from '../packs/packages.fixture.ts';
import { paketLots } from '../packs/rows.ts';
import { recipeRows } from '../stock/recipes/recipeRows.ts';
import { aLine } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { openBarber } from './barber.fixture.ts';
import { staffEarnings } from './commissionRows.ts';

/**
 * Shared by the tests of this file; `openBarber` gives each one that sells a fresh shop, so
 * amounts don't add up across them.
 */
const server = await startTestServer();
afterAll(() => server.close());

test('a haircut, something from the shelf and a tip make what somebody is owed', async () => {
  const { till, sell, line, people, owed, drawer } = await openBarber(server);
  const [tip_staff] = people('Budi Hartono');
  const { staff_id, name } = tip_staff!;
  const { order_id } = await sell(
    [line('Potong dewasa', 50_000, 'Budi Hartono'), line('Pomade', 85_000, 'Budi Hartono')],
    { tip_amount: 10_000, tip_staff: { staff_id, name } },
  );
  expect((await till.get(`/v1/orders/${order_id}/receipt`)).body).toMatchObject({ tip_for: name });
  // 40 percent of the haircut is 20,000, 10 percent of the pomade is 8,500, and the tip of 10,000
  // goes to him whole.
  expect(await owed()).toEqual({ 'Budi Hartono': 38_500 });
  // The tip lies in the drawer until it is paid out: 145,000 of this comes from the sale, not
  // 135,000.
  expect(await drawer()).toBe(645_000);
});

// With '+' the second person assists and gets a smaller amount of their own; with '&' two people
// share the work evenly: 40 percent of 65,000 is 26,000, so 13,000 each. Andi's haircut pays 50
// percent where Budi Hartono's pays 40, and a service may earn nothing at all, which leaves the
// result empty.
test.each([
  ['Smoothing', 350_000, 'Andi+Budi Setiawan', { Andi: 70_000, 'Budi Setiawan': 35_000 }],
  [
    'Potong + keramas',
    65_000,
    'Budi Hartono&Budi Setiawan',
    { 'Budi Hartono': 13_000, 'Budi Setiawan': 13_000 },
  ],
  ['Potong dewasa', 50_000, 'Andi', { Andi: 25_000 }],
  ['Panggilan ke rumah', 50_000, 'Andi', {}],
])('%s for %i by %s', async (name, price, who, earned) => {
  const { sell, line, owed } = await openBarber(server);
  await sell([line(name, price, who)]);
  expect(await owed()).toEqual(earned);
});

test('what is given back earns nothing, and who did it can be mended', async () => {
  const { shop, manager, till, idOf, sell, line, owed } = await openBarber(server);
  const two = line('Pomade', 85_000, 'Andi', { quantity: 2, line_subtotal: 170_000, line_total: 170_000 });
  // Nobody is named for the haircut, so at first just the pomade counts: 10 percent of 170,000.
  const { order_id } = await sell([two, line('Potong dewasa', 50_000, '')]);
  expect(await owed()).toEqual({ Andi: 17_000 });

  const [pomade, cut] = shop.db.list(orderItems, { order_id });
  await manager.post(`/v1/orders/${order_id}/refund`, {
    client_event_id: randomUUID(),
    reason: 'Rusak',
    lines: [{ order_item_id: pomade!.id, quantity: '1' }],
  });
  expect(await owed()).toEqual({ Andi: 8_500 });

  const path = `/v1/orders/${order_id}/lines/${cut!.id}/staff`;
  // The manager's request below reuses this event id. That it still takes effect shows that the
  // refused attempt of the till didn't use it up.
  const staff = { client_event_id: randomUUID(), staff: [{ staff_id: idOf('Andi'), kind: 'utama' }] };
  expect(await till.post(path, staff)).toMatchObject({ status: 403 });
  await manager.post(path, { ...staff, reason: 'Salah ketuk' });
  expect(shop.db.list(auditEvents).at(-1)!.payload_summary).toBe('Potong dewasa: Andi; Salah ketuk');
  // 8,500 for the pomade that wasn't returned and 25,000, half of the haircut, now that it has a
  // name.
  expect(await owed()).toEqual({ Andi: 33_500 });

  const range = `outlet_id=${shop.outlet.id}&from=2026-01-01`;
  expect((await manager.get(`/v1/reports/staff-summary?${range}&to=2027-12-31`)).status).toBe(422);
  // Voiding takes away the earnings of the whole sale, also those from the line mended afterwards.
  await manager.post(`/v1/orders/${order_id}/void`, { client_event_id: randomUUID(), reason: 'Salah' });
  expect(await owed()).toEqual({});
});

test('another deal counts from its day on, and nobody overwrites one that they haven’t seen', async () => {
  const { shop, manager, sell, line, owed } = await openBarber(server);
  await sell([line('Potong dewasa', 50_000, 'Budi Hartono')]);
  const path = `/v1/outlets/${shop.outlet.id}/commission`;
  const { today, current } = (await manager.get(path)).body;
  // The outlet and `seq` are set by the route, and the id goes along as `based_on_id`, so none of
  // the three belongs to the rules.
  const { id, outlet_id: _outlet, seq: _seq, ...rules } = current.settings;
  const save = (more: object) =>
    manager.post(`${path}/settings`, { ...rules, based_on_id: id, effective_from: today, ...more });
  // One above the highest percentage, 10_000.
  expect(await save({ default_value: 10_001 })).toMatchObject({
    status: 422,
    body: { error: 'commission_value_invalid', fields: ['default_value'] },
  });
  const yesterday = businessToday(Date.now() - 86_400_000, outletClock(shop.outlet));
  expect((await save({ effective_from: yesterday })).body.error).toBe('commission_backdate_unconfirmed');
  // Confirmed, yet further back than a recount may go.
  expect((await save({ effective_from: '2020-01-01', confirm_backdate: true })).body).toMatchObject({
    error: 'commission_effective_from_invalid',
  });
  // Based on the first version still, which works because the refused saves above left no version
  // behind.
  expect((await save({ default_value: 6_000 })).status).toBe(200);
  // The haircut was sold before this deal was saved, but on its first day, so it is recounted: 60
  // percent of 50,000.
  expect(await owed()).toEqual({ 'Budi Hartono': 30_000 });
  // `save` still sends the id of the first version, while the newest starts on the same day.
  expect((await save({ default_value: 1_000 })).body.error).toBe('commission_settings_changed');
});

test('where materials come off first, people earn on what is left of their work', async () => {
  const { shop, manager, sell, line, owed } = await openBarber(server);
  // The line is built just to look up the item's id; its price and staff don't matter.
  const sizeOf = (name: string) => shop.db.first(itemVariants, { item_id: line(name, 0, '').item_id! })!.id;
  shop.db.insert(recipeRows, {
    parent_variant_id: sizeOf('Creambath'),
    quantity: '0.5',
    component_item_variant_id: sizeOf('Sampo anti ketombe'),
  });
  // The recipe hangs on the variant, so the line has to name it for the materials to be found.
  const sized = (name: string, price: number, who: string) =>
    line(name, price, who, { item_variant_id: sizeOf(name) });
  await sell([sized('Creambath', 90_000, 'Budi Hartono'), sized('Pomade', 85_000, 'Budi Setiawan')]);
  // The recipe alone changes nothing as long as the deal doesn't deduct materials: 40 percent of
  // 90,000 and 10 percent of 85,000.
  expect(await owed()).toEqual({ 'Budi Hartono': 36_000, 'Budi Setiawan': 8_500 });

  const path = `/v1/outlets/${shop.outlet.id}/commission`;
  const { today, current } = (await manager.get(path)).body;
  const { id, outlet_id: _outlet, seq: _seq, ...rules } = current.settings;
  const deal = { ...rules, based_on_id: id, effective_from: today, materials_deducted: true };
  expect((await manager.post(`${path}/settings`, deal)).status).toBe(200);
  // Half a bottle for 23.000; what goods cost is the shop's own matter.
  expect(await owed()).toEqual({ 'Budi Hartono': 31_400, 'Budi Setiawan': 8_500 });
  // A sale made under the new deal must come to the same as the recounted one: (90,000 - 11,500) ×
  // 40 percent is 31,400, twice.
  await sell([sized('Creambath', 90_000, 'Budi Hartono')]);
  expect(await owed()).toEqual({ 'Budi Hartono': 62_800, 'Budi Setiawan': 8_500 });
});

test.each([true, false])(
  'a session earns as much as the same work sold alone (package sold here: %s)',
  async (isSold) => {
    const { shop, manager, sell, people, owed } = await openBarber(server);
    const { ten, training, thePackage, aUse } = aPackage(shop.db);
    shop.db.update(outlets, shop.outlet.id, { ppn_rate: '11' });
    shop.db.update(items, ten, { apply_ppn: true, tax_inclusive_override: true });
    const { body } = await manager.post('/v1/customers', { name: 'Sari', client_event_id: randomUUID() });
    const customer_id = body.id;
    // The customer pays 1,000,000 with 11 percent tax inside: 900,901 and 99,099.
    const taxed = { line_subtotal: 900_901, line_tax_total: 99_099, line_total: 1_000_000 };
    if (isSold) await sell([{ ...thePackage(), ...taxed }], { customer_id, tax_total: 99_099 });
    else
      await manager.post('/v1/packages/opening', {
        customer_id,
        client_event_id: randomUUID(),
        outlet_id: shop.outlet.id,
        item_id: ten,
        contents: [{ item_id: training, sessions_left: 4 }],
      });
    const { id: lot_id } = shop.db.first(paketLots, { customer_id })!;
    await sell([{ ...aUse({ lot_id }), staff: people('Budi Hartono') }], { customer_id });
    // 40 percent of 100,000. The tax inside the package's price doesn't lower it.
    expect(await owed()).toEqual({ 'Budi Hartono': 40_000 });
    // The add-on is paid on the spot and raises what the work is worth: 40 percent of 125,000 is
    // 50,000, on top of the 40,000 before.
    const longHair = { line_add_on_minor: 25_000, line_subtotal: 25_000, line_total: 25_000 };
    await sell([{ ...aUse({ lot_id }), ...longHair, staff: people('Budi Hartono') }], { customer_id });
    expect(await owed()).toEqual({ 'Budi Hartono': 90_000 });
    // The shampoo beside it goes back, and the work has been done all the same.
    const shampoo = aLine({ unit_price_minor: 30_000 });
    const sale = await sell([{ ...aUse({ lot_id }), staff: people('Budi Hartono') }, shampoo], {
      customer_id,
    });
    expect(await owed()).toEqual({ 'Budi Hartono': 130_000 });
    // The refund names an amount and no lines. It matches the shampoo, for which nobody earned, so
    // the session's 40,000 must stay.
    const back = { client_event_id: randomUUID(), reason: 'Alergi', amount: 30_000 };
    expect((await manager.post(`/v1/orders/${sale.order_id}/refund`, back)).status).toBe(200);
    expect(await owed()).toEqual({ 'Budi Hartono': 130_000 });
  },
);

test('the sales of a person come to what was paid, also at a discount and with tax in the prices', async () => {
  const { shop, manager, sell, line } = await openBarber(server);
  shop.db.update(outlets, shop.outlet.id, { ppn_rate: '11' });
  for (const { id } of shop.db.list(items))
    shop.db.update(items, id, { apply_ppn: true, tax_inclusive_override: true });
  // Prices with tax come to 280,000, or 252,252 without it. Less the discount that is 201,801, and
  // 22,199 of tax makes 224,000.
  await sell([line('Creambath', 160_000, 'Andi'), line('Semir', 120_000, 'Andi')], {
    manual_discount_amount: 50_451,
    manual_discount_reason: 'Teman',
    subtotal: 252_252,
    discount_total: 50_451,
    tax_total: 22_199,
    grand_total: 224_000,
    payment: { method: 'cash', amount: 224_000 },
  });
  const today = businessToday(Date.now(), outletClock(shop.outlet));
  const { body } = await manager.get(
    `/v1/reports/staff-summary?outlet_id=${shop.outlet.id}&from=${today}&to=${today}`,
  );
  // What the customer paid, including tax and after the discount; neither 280,000 nor 201,801
  // would do.
  expect(body.people).toMatchObject([{ name: 'Andi', sales_minor: 224_000 }]);
});

test('a package pays whoever sells it by the rate that names it, on what the customer has left there', async () => {
  const { shop, manager, sell, people, idOf, owed } = await openBarber(server);
  const { ten, thePackage } = aPackage(shop.db);
  const rates = `/v1/outlets/${shop.outlet.id}/commission/rates`;
  const today = businessToday(Date.now(), outletClock(shop.outlet));
  // A null `staff_id` makes a rate for everybody. Calls for the same person on the same day are
  // told apart by `seq`, so the later one counts.
  const setRate = (staff_id: string | null, kind: string, value: number) =>
    manager.post(rates, { effective_from: today, rates: [{ staff_id, item_id: ten, kind, value }] });
  const { id: customer_id } = (
    await manager.post('/v1/customers', { name: 'Sari', client_event_id: randomUUID() })
  ).body;
  const sale = (who: string) => sell([{ ...thePackage(), staff: people(who) }], { customer_id });
  await setRate(idOf('Andi'), 'percent', 500);
  await sale('Andi');
  await sale('Budi Hartono');
  // Budi Hartono sold the same package but gets nothing: packages don't fall back on the default
  // rate. Andi has 5 percent of 1,000,000.
  expect(await owed()).toEqual({ Andi: 50_000 });
  await setRate(idOf('Andi'), 'none', 0);
  expect(await owed()).toEqual({});
  // Andi's own 'none' from the step before doesn't shut him out: the rate for everybody still
  // reaches him.
  await setRate(null, 'percent', 500);
  expect(await owed()).toEqual({ Andi: 50_000, 'Budi Hartono': 50_000 });

  const [lot] = shop.db.list(paketLots, { customer_id });
  const refund = { client_event_id: randomUUID(), reason: 'Pindah kota' };
  expect(await manager.post(`/v1/packages/${lot!.id}/refund`, refund)).toMatchObject({ status: 200 });
  // The new rate makes the sales count again after the refund. Of Andi's package 100,000 stays
  // with the shop, so 10 percent is 10,000, against 100,000 on the one that wasn't refunded.
  await setRate(null, 'percent', 1_000);
  expect(await owed()).toEqual({ Andi: 10_000, 'Budi Hartono': 100_000 });
});

test('the update that takes commission off packages spares whoever has a rate for them', () => {
  const sql = new DatabaseSync(':memory:');
  // The sale is on 2026-03-01. For 'ten', andi has a rate in force, sari's was ended by a later
  // 'none', rina's starts in April and budi has none. 'five' has a rate for everybody, and the
  // haircut isn't a package, so the step must leave its commission alone.
  sql.exec(`CREATE TABLE staff_earnings (tenant_id, outlet_id, order_item_id, staff_id, kind, commission, business_date);
    CREATE TABLE order_items (tenant_id, id, item_id);
    CREATE TABLE commission_rates (tenant_id, outlet_id, item_id, staff_id, kind, effective_from, seq);
    INSERT INTO order_items VALUES ('a', 'sold', 'ten'), ('a', 'sold to all', 'five'), ('a', 'cut', 'haircut');
    INSERT INTO commission_rates VALUES ('a', 'one', 'ten', 'andi', 'percent', '2026-01-01', 1),
      ('a', 'one', 'ten', 'sari', 'percent', '2026-01-01', 2), ('a', 'one', 'ten', 'sari', 'none', '2026-02-01', 3),
      ('a', 'one', 'ten', 'rina', 'percent', '2026-04-01', 4), ('a', 'one', 'five', NULL, 'fixed', '2026-01-01', 5);
    INSERT INTO staff_earnings SELECT 'a', 'one', column1, column2, column3, 5000, '2026-03-01' FROM (VALUES
      ('sold', 'andi', 'paket'), ('sold', 'budi', 'paket'), ('sold', 'sari', 'paket'), ('sold', 'rina', 'paket'),
      ('sold to all', 'budi', 'member'), ('cut', 'budi', 'service'));`);
  // Taken from the table definition by its key, so the test runs the very statement that is kept
  // there and fails if the key is renamed.
  sql.exec(staffEarnings.options.steps!['packages earn only by a rate that names them']!);
  const earned = sql.prepare('SELECT order_item_id, staff_id FROM staff_earnings WHERE commission > 0').all();
  expect(earned.map(({ order_item_id, staff_id }) => [order_item_id, staff_id])).toEqual([
    ['sold', 'andi'],
    ['sold to all', 'budi'],
    ['cut', 'budi'],
  ]);
});
