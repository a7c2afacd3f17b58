/*
 * Drives the change of an outlet's kind over HTTP, against one server that the whole file shares.
 * Each test makes a business of its own, asks or changes at the same `vertical-change` path (GET
 * tells what stands in the way and what would go, POST does it), then reads back items, taxes,
 * payment methods or blockers. States such as a second outlet or a closed order are written
 * straight into the store. Calls within a test build on each other, since a change has to name the
 * kind that the outlet is at that moment.
 */
import { randomUUID } from 'node:crypto';
import { isVisibleOnOutletChannel } from '@meradin/domain/catalog/offered';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { PaymentMethodConfig } from '@meradin/wire/payment/paymentMethods';
import { afterAll, expect, test } from 'vitest';
import { orders } from '../bills/rows.ts';
import { categories } from '../catalog/categories.ts';
import { items } from '../catalog/itemRows.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { prepaidLots } from '../rental/prepaid/rows.ts';
import { aSale, openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

/**
 * A café with PB1 at 10%, and `become` bound to its path. `expected_vertical` falls back to 'fnb',
 * so once the café has become something else, a further change has to pass the current kind as
 * third argument or it is refused as stale.
 */
async function aCafe() {
  const shop = await server.business({ outlet: { business_type: 'coffee_shop', pb1_rate: '10.00' } });
  const path = `/v1/outlets/${shop.outlet.id}/vertical-change`;
  const become = (vertical: string, business_type: string, expected_vertical = 'fnb') =>
    shop.owner.post(path, { vertical, business_type, expected_vertical });
  return { ...shop, path, become };
}

test('a café that has sold nothing becomes a barber: dishes go, goods stay, and no tax is left over', async () => {
  const { owner, path, become } = await aCafe();
  for (const [name, kind] of [
    ['Kopi', 'menu_item'],
    ['Pomade', 'good'],
  ]) {
    await owner.post('/v1/items', { kind, name_localized: { 'id-ID': name }, unit_price_minor: 9_000 });
  }
  // Kopi is a dish, at home only in 'fnb', and no other outlet could sell it: one item would go
  // for 'service'. Pomade is a good of an outlet that is no shop, so it has no home to lose and
  // isn't counted.
  const { body } = await owner.get(path);
  expect(body).toMatchObject({ changeable: true, archive_item_count_by_target: { fnb: 0, service: 1 } });
  // A bakery is no kind of service. The refusal comes before anything is written, so the next call
  // still starts from 'fnb'.
  expect((await become('service', 'bakery')).body.error).toBe('vertical_mismatch');
  const changed = await become('service', 'barbershop');
  expect(changed.body).toMatchObject({
    archived_items: 1,
    outlet: { vertical: 'service', business_type: 'barbershop', pb1_rate: '0.00', tax_confirmed_at: null },
  });
  expect(changed.body.outlet.modules).not.toContain('mode_meja');
  // The answer was lost, and somebody else decided by what it was before.
  expect((await become('service', 'barbershop')).status).toBe(200);
  // This one still expects 'fnb' while the outlet is 'service' by now. The repeat above expected
  // 'fnb' as well, but it asked for what the outlet already was, which is looked at first.
  expect((await become('retail', 'pakaian')).body.error).toBe('vertical_change_stale');
});

test('whoever pressed the wrong kind and goes back has the menu, the features and the taxes again', async () => {
  const { db, owner, outlet, become } = await aCafe();
  const category_id = (await owner.post('/v1/categories', { name_localized: { 'id-ID': 'Minuman' } })).body
    .id;
  const add = async (name: string) => {
    const item = {
      kind: 'menu_item',
      name_localized: { 'id-ID': name },
      unit_price_minor: 9_000,
      category_id,
    };
    return (await owner.post('/v1/items', item)).body.item.id as string;
  };
  // Three dishes for three ways back: Kopi is left alone, "Menu lama" is archived by hand before
  // the change, and Teh gets a code that a good takes over while the dish is away.
  const [kopi, lama, teh] = [await add('Kopi'), await add('Menu lama'), await add('Teh')];
  await owner.post(`/v1/items/${lama}/archive`);
  await owner.patch(`/v1/items/${teh}`, { sku: 'A-1' });
  const taxes = { pb1_rate: '10.00', default_service_charge_pct: '5.00' };
  await owner.patch(`/v1/outlets/${outlet.id}`, taxes);
  // Read before the change, to be compared with what the way back restores.
  const { modules } = (await owner.get('/v1/outlets')).body.outlets[0];
  await become('service', 'barbershop');
  // Goods stay, and these have the code of a dish by now.
  const pomade = { kind: 'good', name_localized: { 'id-ID': 'Pomade' }, unit_price_minor: 9_000, sku: 'A-1' };
  const good = (await owner.post('/v1/items', pomade)).body.item.id;
  const back = await become('fnb', 'coffee_shop', 'service');
  expect(back.body.outlet).toMatchObject({ ...taxes, modules });
  // Only Kopi returns. "Menu lama" was archived by its owner and not by the change, so going back
  // must not revive it; Teh stays away because the pomade holds its code 'A-1'. The list is
  // compared in order, dish before good.
  expect(db.list(items, { archived_at: null }).map(({ id }) => id)).toEqual([kopi, good]);
  // All three dishes were in this category, so it has to be open again for Kopi. `?? null` lets an
  // absent value pass like null.
  expect(db.get(categories, category_id).archived_at ?? null).toBeNull();
});

test('whoever becomes a shop lets customers pay later, as who begins as one; what a shop has turned off stays off', async () => {
  const { owner, outlet, become } = await aCafe();
  const path = `/v1/outlets/${outlet.id}/payment-methods`;
  // Asks the server anew at each call, and counts a method that is listed but turned off as not
  // taken.
  const tab = async () => {
    const { methods } = (await owner.get(path)).body;
    return methods.some(({ method, enabled }: PaymentMethodConfig) => method === 'tab' && enabled);
  };
  expect(await tab()).toBe(false);
  await become('retail', 'lainnya:Katering');
  expect(await tab()).toBe(true);
  // The whole list goes back with only 'tab' turned off; the other methods keep what they had.
  // From here on the owner has said something about 'tab'.
  const { methods } = (await owner.get(path)).body;
  await owner.patch(path, {
    methods: methods.map((each: PaymentMethodConfig) => ({
      ...each,
      enabled: each.method !== 'tab' && each.enabled,
    })),
  });
  // The way round through two other kinds, each step naming the one before it, so that the outlet
  // becomes a shop a second time. That must not turn 'tab' on again.
  await become('service', 'salon', 'retail');
  await become('fnb', 'catering', 'service');
  await become('retail', 'lainnya:Katering');
  expect(await tab()).toBe(false);
});

test('a shop that becomes a salon leaves its goods and their sections behind, and gets them back one by one', async () => {
  const shop = await server.business({ outlet: { vertical: 'retail', business_type: 'warung_kelontong' } });
  const { owner, outlet } = shop;
  const category = (await owner.post('/v1/categories', { name_localized: { 'id-ID': 'Sembako' } })).body;
  // Ids in the order of entry, so `ids[0]` is Beras.
  const ids: string[] = [];
  for (const [name, kind] of [
    ['Beras', 'good'],
    ['Telur', 'weight'],
  ]) {
    const item = { kind, name_localized: { 'id-ID': name }, unit_price_minor: 9, category_id: category.id };
    ids.push((await owner.post('/v1/items', item)).body.item.id);
  }
  const change = { vertical: 'service', business_type: 'salon', expected_vertical: 'retail' };
  const changed = await owner.post(`/v1/outlets/${outlet.id}/vertical-change`, change);
  // Both go: what a shop sells has its home in 'retail', and after the change no outlet of the
  // business is one.
  expect(changed.body.archived_items).toBe(2);
  // The business has this one category. Its list has to include archived ones, or reading the
  // first entry would throw.
  const isAway = async () => Boolean((await owner.get('/v1/categories')).body.categories[0].archived_at);
  expect(await isAway()).toBe(true);
  // One item back is enough to bring its category back, without touching Telur.
  await owner.post(`/v1/items/${ids[0]}/unarchive`);
  expect(await isAway()).toBe(false);
});

test('guests of a shop that becomes a café pay no PPN until somebody asks for it', async () => {
  const shop = await server.business({
    outlet: { vertical: 'retail', business_type: 'warung_kelontong', ppn_rate: '11.00' },
  });
  const change = { vertical: 'fnb', business_type: 'coffee_shop', expected_vertical: 'retail' };
  const { body } = await shop.owner.post(`/v1/outlets/${shop.outlet.id}/vertical-change`, change);
  // The shop charged 11% PPN. As a café it starts at zero, and its taxes count as not confirmed.
  expect(body.outlet).toMatchObject({ vertical: 'fnb', ppn_rate: '0.00', tax_confirmed_at: null });
});

test('a sale for practice that was given back whole is no sale', async () => {
  const shop = await server.business({ outlet: { business_type: 'coffee_shop' } });
  const till = await openTill(shop, 'manager');
  const { order_id } = (await till.post('/v1/sales', aSale(shop.outlet.id))).body;
  const path = `/v1/outlets/${shop.outlet.id}/vertical-change`;
  const blockers = async () =>
    (await shop.owner.get(path)).body.blockers.map(({ code }: { code: string }) => code);
  // Compared in order: the open shift first, then the sale.
  expect(await blockers()).toEqual(['shift_open', 'has_transactions']);
  // The whole sum of the sale. The shift stays open, so it's the only blocker left afterwards.
  const refund = { client_event_id: randomUUID(), reason: 'Latihan', amount: 28_000 };
  expect((await till.post(`/v1/orders/${order_id}/refund`, refund)).status).toBe(200);
  expect(await blockers()).toEqual(['shift_open']);
});

test('one sale, or a second outlet beside a service, keeps the kind; a voided sale doesn’t', async () => {
  const { db, outlet, path, owner, become } = await aCafe();
  // A closed order put straight into the store, with no till and no shift, so that the sale is the
  // only thing in the way.
  const { id } = db.insert(orders, {
    outlet_id: outlet.id,
    status: 'closed',
    opened_at: new Date().toISOString(),
  } as never);
  expect((await owner.get(path)).body.blockers).toEqual([{ code: 'has_transactions', count: 1 }]);
  expect((await become('retail', 'pakaian')).body.error).toBe('vertical_change_blocked');
  // The refused change has left the café at 'fnb', so the same call passes as soon as the order no
  // longer counts.
  db.update(orders, id, { status: 'voided' });
  expect((await become('retail', 'pakaian')).status).toBe(200);
});

test('hours that a hall has sold ahead keep its own kind, and not that of the shop next door', async () => {
  const { db, outlet, owner } = await aCafe();
  // A copy of the café's row under a new id: a second outlet of the same business, also 'fnb',
  // which is why the change below expects that.
  const shop = db.insert(outlets, { ...outlet, id: randomUUID(), name: 'Warung sebelah' });
  const { id: customer_id } = db.insert(customers, { name: 'Ani' } as never);
  // Ten hours paid for in advance and not reversed. They are tied to the first outlet alone.
  db.insert(prepaidLots, {
    customer_id,
    outlet_id: outlet.id,
    minutes_total: 600,
    reversed_at: null,
  } as never);
  const blockers = async ({ id }: { id: string }) =>
    (await owner.get(`/v1/outlets/${id}/vertical-change`)).body.blockers;
  // Prepaid hours are reported under the same code as sales. Other blockers may stand beside this
  // one, so the list is only searched for it.
  expect(await blockers(outlet)).toContainEqual({ code: 'has_transactions', count: 1 });
  const change = { vertical: 'retail', business_type: 'minimarket', expected_vertical: 'fnb' };
  expect((await owner.post(`/v1/outlets/${shop.id}/vertical-change`, change)).status).toBe(200);
});

test('a warung beside its own shop sells the drinks of it and not the soap, and all again once it is a shop', async () => {
  const shop = await server.business({ outlet: { vertical: 'retail', business_type: 'warung_kelontong' } });
  const { db, owner } = shop;
  const warung = db.insert(outlets, { ...shop.outlet, id: randomUUID(), name: 'Depok' });
  // Gives each item a category of its own with the same name, so that a whole category can be left
  // out without touching another item.
  const add = async (name: string, about = {}) => {
    const names = { name_localized: { 'id-ID': name } };
    const category_id = (await owner.post('/v1/categories', names)).body.id as string;
    const item = { kind: 'good', ...names, unit_price_minor: 9_000, category_id, ...about };
    return { category_id, id: (await owner.post('/v1/items', item)).body.item.id as string };
  };
  const [drink, soap] = [await add('Teh Botol'), await add('Deterjen')];
  const sugar = await add('Gula', { is_sellable: false });
  // Goes by where an item is visible and not by whether it is sellable, so the sugar counts here
  // although guests can't buy it.
  const soldAt = async (outlet: { id: string }) =>
    (await owner.get('/v1/items')).body.items
      .filter((item: CatalogItem) => isVisibleOnOutletChannel(item, outlet.id))
      .map(({ id }: CatalogItem) => id);
  const path = `/v1/outlets/${warung.id}/vertical-change`;
  const asked = (await owner.get(path)).body.shop_categories;
  // The sugar's category isn't asked about, because only sellable goods are shared with the other
  // shop. The rest come in display order.
  expect(asked.map(({ id }: { id: string }) => id)).toEqual([drink.category_id, soap.category_id]);
  const change = { vertical: 'fnb', business_type: 'warung_makan', expected_vertical: 'retail' };
  expect((await owner.post(path, { ...change, not_sold: [soap.category_id] })).status).toBe(200);
  expect(new Set(await soldAt(warung))).toEqual(new Set([drink.id, sugar.id]));
  // Leaving the soap out concerns the warung alone: the item isn't archived, and the first shop
  // still has all three.
  expect(await soldAt(shop.outlet)).toHaveLength(3);
  const back = { vertical: 'retail', business_type: 'warung_kelontong', expected_vertical: 'fnb' };
  expect((await owner.post(path, back)).status).toBe(200);
  expect(await soldAt(warung)).toHaveLength(3);
});

test('the first restaurant of a shop owes PB1 and service on the drinks it takes along, until it says otherwise', async () => {
  const shop = await server.business({ outlet: { vertical: 'retail', business_type: 'minimarket' } });
  const { owner, db } = shop;
  // Puts another shop beside the first and turns it into a warung. The first stays 'retail', so
  // its goods are kept and shared. The returned `become` works on the new outlet.
  const openWarung = async () => {
    const { id } = db.insert(outlets, { ...shop.outlet, id: randomUUID() });
    const become = (vertical: string, business_type: string, expected_vertical: string) =>
      owner.post(`/v1/outlets/${id}/vertical-change`, { vertical, business_type, expected_vertical });
    expect((await become('fnb', 'warung_makan', 'retail')).status).toBe(200);
    return become;
  };
  const tea = { kind: 'good', name_localized: { 'id-ID': 'Teh Botol' }, unit_price_minor: 5_000 };
  const { id } = (await owner.post('/v1/items', tea)).body.item;
  const owes = async () => {
    const { apply_pb1, apply_service_charge } = (await owner.get(`/v1/items/${id}`)).body.item;
    return [apply_pb1, apply_service_charge];
  };
  // What a shop enters bears neither PB1 nor service. The first 'fnb' outlet then turns both on,
  // for the item itself and not per outlet.
  expect(await owes()).toEqual([false, false]);
  const become = await openWarung();
  expect(await owes()).toEqual([true, true]);
  await owner.patch(`/v1/items/${id}`, { apply_service_charge: false });
  // Neither of the next two changes makes a first restaurant: this outlet has been one before, and
  // the second warung opens beside it. So the owner's "no service" must outlive both.
  await become('retail', 'minimarket', 'fnb');
  await become('fnb', 'warung_makan', 'retail');
  await openWarung();
  expect(await owes()).toEqual([true, false]);
});
