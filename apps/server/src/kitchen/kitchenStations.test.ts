/*
 * Checks where dishes are made when stations are created, assigned, renamed and deleted, and when
 * categories are archived or items moved. Most tests set up the menu, change it through the API
 * and then place a real order, because the station written on the order line is what counts for
 * the kitchen. An empty station name stands for the main kitchen. A dish without a station of its
 * own takes that of its category, or of the one above it.
 */
import { afterAll, beforeEach, expect, test } from 'vitest';
import { orderItems } from '../bills/rows.ts';
import { categories } from '../catalog/categories.ts';
import { addItem, items } from '../catalog/itemRows.ts';
import { aLine, anOrder } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
});

const names = (name: string) => ({ 'id-ID': name });
const PATH = '/v1/kitchen-stations';

/**
 * Latte stands in Kopi, which stands in Minuman, so it can inherit over two levels. Soto has no
 * category and can't inherit at all.
 */
function menu() {
  const { db } = shop;
  const drinks = db.insert(categories, { name_localized: names('Minuman'), display_order: 1 }).id;
  const coffee = db.insert(categories, {
    name_localized: names('Kopi'),
    display_order: 2,
    parent_id: drinks,
  }).id;
  const item = (name: string, category_id?: string) =>
    addItem(db, {
      name_localized: names(name),
      kind: 'menu_item',
      unit_price_minor: 1000,
      is_sellable: true,
      category_id,
    }).id;
  return { drinks, coffee, latte: item('Latte', coffee), soto: item('Soto') };
}

test('a station has what its categories and items are given, under a name that can change', async () => {
  const { drinks, coffee, latte, soto } = menu();
  // The extra spaces are dropped, so the name is kept as 'Bar depan'. The same name in capitals is
  // then a duplicate, and the refusal gives the spelling that exists.
  await shop.owner.post(PATH, { name: '  Bar   depan ' });
  const again = await shop.owner.post(PATH, { name: 'BAR DEPAN' });
  expect(again).toMatchObject({ status: 409, body: { error: 'station_exists', name: 'Bar depan' } });
  await shop.owner.post(`${PATH}/assign`, { station: 'bar depan', category_ids: [drinks], item_ids: [] });
  const { body: board } = await shop.owner.post(`${PATH}/assign`, {
    station: 'Bar depan',
    category_ids: [],
    item_ids: [soto, latte],
  });
  // Both dishes were assigned, but just the Soto is listed as an exception: the Latte already gets
  // this station from Minuman. Kopi has none of its own and shows the inherited one.
  expect(board).toMatchObject({
    stations: [{ name: 'Bar depan', menu_count: 2 }],
    categories: [
      { id: drinks },
      { id: coffee, own_station: '', effective_station: 'Bar depan', item_count: 1 },
    ],
    item_overrides: [{ item_id: soto, station: 'Bar depan' }],
    unassigned_count: 0,
  });

  await shop.owner.patch(PATH, { name: 'Bar depan', new_name: 'Barista' });
  const order = anOrder(shop.outlet.id, { lines: [latte, soto].map((item_id) => aLine({ item_id })) });
  const { body } = await shop.owner.post('/v1/orders', order);
  const stations = body.line_ids.map((id: string) => shop.db.get(orderItems, id).kitchen_station);
  expect(stations).toEqual(['Barista', 'Barista']);

  // Whoever has chosen it by an earlier name, on a display or for a printer, finds it, and what is cooked just now.
  await shop.owner.patch(PATH, { name: 'Barista', new_name: 'Kopi' });
  const { outlets } = (await shop.owner.get('/v1/outlets')).body;
  // Both earlier names lead straight to the latest one; 'bar depan' doesn't stop at Barista. The
  // keys are in lower case, whatever the spelling was.
  expect(outlets[0].renamed_stations).toEqual({ 'bar depan': 'Kopi', barista: 'Kopi' });
  // This line was ordered as Barista, before the second change of name, and has been renamed along
  // with the station.
  expect(shop.db.get(orderItems, body.line_ids[0]).kitchen_station).toBe('Kopi');

  const { body: left } = await shop.owner.send('DELETE', PATH, { name: 'Kopi' });
  expect(left).toMatchObject({ stations: [], unassigned_count: 2 });
  // The Soto had the station on its own row, so deleting has to clear it there as well as in the
  // categories.
  expect(shop.db.get(items, soto).kitchen_station).toBeUndefined();
});

test('what the main kitchen is given goes there, also out of a category of the bar, and back', async () => {
  const { drinks, coffee, latte } = menu();
  const { db, owner, outlet } = shop;
  await owner.post(PATH, { name: 'Bar' });
  const assign = (station: string, of: object) =>
    owner.post(`${PATH}/assign`, { station, category_ids: [], item_ids: [], ...of });
  // Places a new order each time, since an earlier line keeps the station it was given. A missing
  // station reads as '', like the main kitchen.
  const madeAt = async () => {
    const order = anOrder(outlet.id, { lines: [aLine({ item_id: latte })] });
    const { line_ids } = (await owner.post('/v1/orders', order)).body;
    return db.get(orderItems, line_ids[0]).kitchen_station ?? '';
  };
  await assign('Bar', { category_ids: [drinks] });
  const { body: board } = await assign('', { item_ids: [latte] });
  // The empty station has to be kept as an exception, or the Latte would go back to the Bar that
  // its category inherits. With the Soto, that makes two dishes without a station.
  expect(board).toMatchObject({ item_overrides: [{ item_id: latte, station: '' }], unassigned_count: 2 });
  expect(await madeAt()).toBe('');
  // Its category goes off the menu, and comes back.
  for (const archived_at of [new Date().toISOString(), null]) {
    // Archiving and restoring the category must not wipe out the choice of the main kitchen, so
    // the order is placed after each of the two steps.
    await owner.patch(`/v1/categories/${coffee}`, { archived_at });
    expect(await madeAt()).toBe('');
  }
  await assign('Bar', { item_ids: [latte] });
  expect(await madeAt()).toBe('Bar');
  // Now the category goes to the main kitchen and the Latte follows. Being assigned to the Bar,
  // which its category gave it anyway, has left it no station of its own.
  await assign('', { category_ids: [coffee] });
  expect(await madeAt()).toBe('');

  // Its own station or that of its category is given up.
  for (const of of [{ item_ids: [latte] }, { category_ids: [coffee] }]) {
    // Puts category and dish back to the Bar, so both rounds start alike: first the dish alone
    // moves to Kopi, then its whole category.
    await assign('Bar', { category_ids: [coffee], item_ids: [latte] });
    await owner.post(PATH, { name: 'Kopi' });
    await assign('Kopi', of);
    expect(await madeAt()).toBe('Kopi');
    const { body: left } = await owner.send('DELETE', PATH, { name: 'Kopi' });
    // Giving up Kopi sends the Latte to the main kitchen, not back to the Bar, although Minuman
    // still belongs there. Hence no dish for the Bar and two without a station.
    expect(left).toMatchObject({ stations: [{ name: 'Bar', menu_count: 0 }], unassigned_count: 2 });
    expect(await madeAt()).toBe('');
  }
});

test.each([
  [' ', 422, 'station_name_required'],
  ['x'.repeat(41), 422, 'station_name_too_long'],
])('refuses the name %j', async (name, status, error) => {
  expect(await shop.owner.post(PATH, { name })).toMatchObject({ status, body: { error } });
});

test('only who may change the menu changes stations', async () => {
  const waiter = await shop.staff('waiter');
  expect((await waiter.post(PATH, { name: 'Bar' })).status).toBe(403);
  // Reading stays open to the waiter; it is the change that is refused.
  expect((await waiter.get(PATH)).status).toBe(200);
});

test('what stood in a category that is gone is made where it always was, and follows it again once it is back', async () => {
  const { drinks, latte } = menu();
  const { db, owner, outlet } = shop;
  await owner.post(PATH, { name: 'Bar' });
  await owner.post(`${PATH}/assign`, { station: 'Bar', category_ids: [drinks], item_ids: [] });
  const madeAt = async () => {
    const order = anOrder(outlet.id, { lines: [aLine({ item_id: latte })] });
    const { line_ids } = (await owner.post('/v1/orders', order)).body;
    return db.get(orderItems, line_ids[0]).kitchen_station;
  };
  const set = (archived_at: string | null) => owner.patch(`/v1/categories/${drinks}`, { archived_at });
  await set(new Date().toISOString());
  // The category is gone from the menu, but its dish can still be ordered and keeps the station it
  // had through it.
  expect(await madeAt()).toBe('Bar');
  await set(null);
  await owner.post(PATH, { name: 'Dapur' });
  // The station changes after the category is back. If the Latte had kept the Bar as its own
  // choice from the time in between, it would not follow to Dapur.
  await owner.post(`${PATH}/assign`, { station: 'Dapur', category_ids: [drinks], item_ids: [] });
  expect(await madeAt()).toBe('Dapur');
});

test('a dish that moves out of a category that is gone is made where its new one says', async () => {
  const { drinks, coffee, latte } = menu();
  const { db, owner } = shop;
  const food = db.insert(categories, { name_localized: names('Makanan'), display_order: 3 }).id;
  await owner.post(PATH, { name: 'Bar' });
  await owner.post(`${PATH}/assign`, { station: 'Bar', category_ids: [drinks], item_ids: [] });
  await owner.patch(`/v1/categories/${coffee}`, { archived_at: new Date().toISOString() });
  // While Kopi is archived, the inherited station stands on the dish itself. It has to go again
  // with the move, or the Latte would be made at the Bar although its new category has no station.
  expect(db.get(items, latte).kitchen_station).toBe('Bar');
  await owner.patch(`/v1/items/${latte}`, { category_id: food });
  expect(db.get(items, latte).kitchen_station).toBeFalsy();
});
