/*
 * Checks recipes from the outside: what sales, refunds, voids, kitchen work and batches do to the
 * stock of ingredients, what dishes cost, and how planned recipes and changed units take effect. A
 * new business and an open till are set up before each test. Helpers write items and counts
 * straight into its database, while recipes are changed through the routes, so that their checks
 * run too. Most tests then compare the stock that is left with figures worked out by hand from
 * round starting amounts.
 */
import { randomUUID } from 'node:crypto';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orderItems } from '../../bills/rows.ts';
import { addItem, itemVariants, modifierGroups, modifiers } from '../../catalog/itemRows.ts';
import { outlets } from '../../outlet/outlets.ts';
import { goodsSold } from '../../reports/soldGoods.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../../testing/startTestServer.ts';
import { bookCount, levelOf, stockMoves } from '../ledger.ts';

const server = await startTestServer();
afterAll(() => server.close());
// Tests that move the clock don't set it back themselves; without this the following ones would
// run in the future.
afterEach(() => vi.useRealTimers());

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
beforeEach(async () => {
  shop = await server.business();
  till = await openTill(shop, 'owner');
});

interface Made {
  item: string;
  size: string;
}

/**
 * Makes an item with a single size, sellable and not counted by default. What is given in more is
 * spread last and so wins over the defaults.
 */
function something(name: string, more: Partial<Parameters<typeof addItem>[1]> = {}): Made {
  const item = {
    kind: 'menu_item',
    name_localized: { 'id-ID': name },
    unit_price_minor: 0,
    is_sellable: true,
  };
  const { id } = addItem(shop.db, { ...item, is_inventory_tracked: false, ...more });
  return { item: id, size: shop.db.insert(itemVariants, { item_id: id, unit_price_minor: 0 }).id };
}

/** So much of it is on the shelf. */
function ingredient(name: string, unit: string, cost: number | undefined, there: number): Made {
  // Cost is in minor units for one base unit; undefined leaves it unknown, which some tests need.
  // The count is dated a minute back so that what the test does next comes after it.
  const about = { kind: 'good', is_sellable: false, is_inventory_tracked: true, base_unit_label: unit };
  const made = something(name, { ...about, unit_cost_minor: cost });
  const shelf = { outlet_id: shop.outlet.id, item_variant_id: made.size };
  bookCount(shop.db, { ...shelf, counted: there, at: new Date(Date.now() - 60_000).toISOString() });
  return made;
}

/**
 * Without a level this is NaN, which equals no expected amount, so a missing shelf fails the test
 * instead of passing for zero.
 */
const left = ({ size }: Made) =>
  Number(levelOf(shop.db, { outlet_id: shop.outlet.id, item_variant_id: size })?.quantity);

/**
 * Puts the option in a group of its own that allows up to nine, so that it can also be taken
 * twice.
 */
function option(name: string): string {
  const group = {
    name_localized: {},
    is_required: false,
    selection_min: 0,
    selection_max: 9,
    display_order: 1,
  };
  const { id: group_id } = shop.db.insert(modifierGroups, group);
  const about = { name_localized: { 'id-ID': name }, price_delta_minor: 0, display_order: 1 };
  return shop.db.insert(modifiers, { group_id, ...about }).id;
}

/**
 * Names no parent size unless more does: a parent_variant_id there can be another size or the id
 * of a plan.
 */
const put = (dish: Made, part: Made, quantity: string, more = {}) =>
  shop.owner.post(`/v1/items/${dish.item}/recipe`, {
    component_item_variant_id: part.size,
    quantity,
    ...more,
  });
const change = (modifier: string, part: Made, mode: string, quantity?: string) =>
  shop.owner.post(`/v1/modifiers/${modifier}/recipe`, {
    component_item_variant_id: part.size,
    mode,
    quantity,
  });
/**
 * Read as the owner, so costs are included.
 */
const recipeOf = async (dish: Made) => (await shop.owner.get(`/v1/items/${dish.item}/recipe`)).body;
const line = ({ item, size }: Made, more: Parameters<typeof aLine>[0] = {}) =>
  aLine({ item_id: item, item_variant_id: size, is_open_item: false, unit_price_minor: 0, ...more });

/**
 * The sums behind the tests: a plain latte costs 18 × 180 + 150 × 18 = 5,940. The oat option
 * removes the milk and adds 150 ml of oat, which makes 18 × 180 + 150 × 42 = 9,540.
 */
async function aLatte() {
  const [beans, milk, oat] = [
    ingredient('Biji', 'gram', 180, 1_000),
    ingredient('Susu', 'ml', 18, 1_000),
    ingredient('Oat', 'ml', 42, 1_000),
  ];
  const latte = something('Latte');
  await put(latte, beans, '18');
  await put(latte, milk, '150');
  const oatMilk = option('Susu oat');
  await change(oatMilk, milk, 'remove');
  await change(oatMilk, oat, 'delta', '150');
  return { beans, milk, oat, latte, oatMilk };
}

// By weight the wash takes 4.25 × 20 = 85 ml of 500, which leaves 415; by the line it takes 20 ml
// whatever the load, which leaves 480. The refund itself goes through, but detergent that has been
// used for a service stays used.
test.each([
  ['as its weight says', 'measured_kg', 415],
  ['as for any load', 'per_line', 480],
] as const)(
  'a wash of 4.25 kg uses up detergent %s, and no refund brings it back',
  async (_, basis, there) => {
    const detergent = ingredient('Deterjen', 'ml', 14, 500);
    const weighed = { kind: 'weight', weight_unit_label: 'kg', revenue_class: 'service' } as const;
    const wash = something('Cuci Setrika', { ...weighed, recipe_qty_basis: basis });
    await put(wash, detergent, '20');
    const lines = [line(wash, { quantity: 4.25, unit_price_minor: 8_000 })];
    const { order_id } = (await till.outbox.post('/v1/sales', aSale(shop.outlet.id, { lines, queued: true })))
      .body;
    expect(left(detergent)).toBe(there);
    const lineId = shop.db.list(orderItems, { order_id })[0]!.id;
    const refund = { client_event_id: randomUUID(), reason: 'x', reason_code: 'wrong_item' };
    const back = await shop.owner.post(`/v1/orders/${order_id}/refund`, {
      ...refund,
      lines: [{ order_item_id: lineId, quantity: '4.25' }],
    });
    expect(back.status).toBe(200);
    expect(left(detergent)).toBe(there);
  },
);

test('a latte takes its beans and milk, and with an option other milk; a refund brings back just that', async () => {
  const { beans, milk, oat, latte, oatMilk } = await aLatte();
  const two = { quantity: 2, unit_price_minor: 30_000 };
  const lines = [line(latte, two), line(latte, { ...two, modifier_ids: [oatMilk] })];
  const sale = aSale(shop.outlet.id, { lines, queued: true });
  const { order_id } = (await till.outbox.post('/v1/sales', sale)).body;
  // Four lattes take 4 × 18 = 72 g of beans. The two plain ones take 300 ml of milk, the two with
  // the option 300 ml of oat and no milk.
  expect([beans, milk, oat].map(left)).toEqual([928, 700, 700]);

  // The recipe changes between sale and refund. The refund has to go by what the sale took, not by
  // the recipe of now: one oat latte brings back 18 g of beans and 150 ml of oat, and milk stays
  // at 700.
  await put(latte, milk, '500');
  const withOat = shop.db.list(orderItems, { order_id })[1]!;
  const back = { client_event_id: randomUUID(), reason: 'x', reason_code: 'wrong_item' };
  const refund = { ...back, lines: [{ order_item_id: withOat.id, quantity: '1' }] };
  expect((await shop.owner.post(`/v1/orders/${order_id}/refund`, refund)).status).toBe(200);
  expect([beans, milk, oat].map(left)).toEqual([946, 700, 850]);

  // Reports keep the costs of the day.
  await shop.owner.patch(`/v1/variants/${beans.size}`, { unit_cost_minor: 999 });
  const today = businessToday(Date.now(), outletClock(shop.outlet));
  const { costs } = goodsSold(shop.db, { outlets: [shop.outlet], from: today, to: today });
  // Three lattes remain sold, two plain and one with oat, at the bean price of the sale and not at
  // the 999 set since.
  expect(costs).toMatchObject({ uncosted_revenue_minor: 0, estimated_cogs_minor: 2 * 5_940 + 9_540 });
  // The void follows a partial refund and may bring back just the rest: 54 g of beans, 300 ml of
  // milk and 150 ml of oat. Returning the refunded latte again would push beans and oat above
  // 1,000.
  await shop.owner.post(`/v1/orders/${order_id}/void`, { client_event_id: randomUUID(), reason: 'x' });
  expect([beans, milk, oat].map(left)).toEqual([1_000, 1_000, 1_000]);
});

test('a bun takes its dough also once somebody wants to see how many are left', async () => {
  const [dough, bun] = [ingredient('Adonan', 'gram', 9, 1_700), something('Roti Cokelat')];
  await put(bun, dough, '100');
  // Counting would normally turn the mode to 'from_stock'. A sellable dish that has a recipe keeps
  // its former mode instead, otherwise its sales would stop taking dough.
  await shop.owner.patch(`/v1/items/${bun.item}`, { is_inventory_tracked: true });
  expect(await recipeOf(bun)).toMatchObject({ stock_mode: 'made_to_order' });
  await till.outbox.post('/v1/sales', aSale(shop.outlet.id, { lines: [line(bun)], queued: true }));
  expect(left(dough)).toBe(1_600);
  const path = `/v1/inventory/levels?outlet_id=${shop.outlet.id}&item_id=${bun.item}`;
  // The figure is worked out from the dough: 1,600 g left at 100 g for a bun make 16.
  expect((await till.get(path)).body.levels).toMatchObject([{ quantity: '16', is_derived: true }]);

  // What is only an ingredient is counted in order to be made ahead.
  const cream = something('Krim', { is_sellable: false });
  // Not sellable, so the former mode isn't kept and counting makes it 'from_stock', although it
  // has a recipe as well.
  await put(cream, dough, '1');
  await shop.owner.patch(`/v1/items/${cream.item}`, { is_inventory_tracked: true });
  expect(await recipeOf(cream)).toMatchObject({ stock_mode: 'from_stock' });
});

test.each(['cancelled', 'refunded', 'taken back'])(
  'what the kitchen has made of a dish that is %s is wasted',
  async (how) => {
    const { beans, latte } = await aLatte();
    const dish = line(latte, { unit_price_minor: 30_000 });
    shop.db.update(outlets, shop.outlet.id, { uses_kds: true });
    const order = anOrder(shop.outlet.id, { lines: [dish], kitchen_print_client_mode: 'cashier' });
    const { order_id, line_ids } = (await till.post('/v1/orders', order)).body;
    const path = `/v1/order-items/${line_ids[0]}/kitchen-state`;
    const asks = { client_event_id: randomUUID(), reason: 'x' };
    // The dish is ready before it is called off, so its 18 g of beans are really gone.
    await till.patch(path, { client_event_id: randomUUID(), state: 'ready' });
    // A cancelled dish is called off while the order is unpaid; the other two ways need a paid
    // order to refund or void.
    if (how === 'cancelled') await till.patch(path, { ...asks, state: 'cancelled' });
    else await till.post(`/v1/orders/${order_id}/close-and-pay`, aClose([dish]));
    if (how === 'refunded') {
      const lines = [{ order_item_id: line_ids[0], quantity: '1' }];
      await till.post(`/v1/orders/${order_id}/refund`, { ...asks, reason_code: 'wrong_item', lines });
    }
    if (how === 'taken back')
      await till.post(`/v1/orders/${order_id}/void`, { ...asks, actor_user_id: till.user.id });
    // All three ways end alike: 1,000 − 18 = 982, so nothing comes back and nothing is taken
    // twice, and the 18 g appear as a move of the kind 'waste'.
    expect(left(beans)).toBe(982);
    expect(shop.db.first(stockMoves, { kind: 'waste', item_variant_id: beans.size })?.quantity).toBe(-18);
  },
);

test('a planned recipe can be changed while guests get the old one, and takes over by itself', async () => {
  const [beans, latte] = [ingredient('Biji', 'gram', 180, 1_000), something('Latte')];
  const path = `/v1/items/${latte.item}/recipe`;
  // Hides the outer helper, because here the parent is named each time: first the size, then the
  // plan, both through the same route.
  const put = (parent_variant_id: string, quantity: string) =>
    till.post(path, { parent_variant_id, component_item_variant_id: beans.size, quantity });
  await put(latte.size, '18');
  const inAnHour = new Date(Date.now() + 3_600_000).toISOString();
  const plan = { parent_variant_id: latte.size, valid_from: inAnHour };
  const { id } = (await till.post(`${path}/plan`, plan)).body;
  expect((await put(id, '20')).body).toMatchObject({ quantity: '20' });
  // The plan's rows stand under the plan's id, so the latte doesn't meet its own id as parent
  // here. The circle has to be found through the size that the plan is for.
  const circle = { parent_variant_id: id, component_item_variant_id: latte.size, quantity: '1' };
  expect((await till.post(path, circle)).body.error).toBe('recipe_cycle');

  const amounts = async () => {
    const { rows, scheduled } = (await till.get(path)).body;
    return [rows[0].quantity, scheduled?.rows[0].quantity];
  };
  // Run at the present time the job leaves the plan alone. Run at exactly valid_from it applies
  // it, as a plan is due from that moment on.
  server.timer.run();
  expect(await amounts()).toEqual(['18', '20']);
  server.timer.run(inAnHour);
  expect(await amounts()).toEqual(['20', undefined]);

  // A till that was away brings what was sold before.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(inAnHour) + 60_000 });
  const lines = [aLine({ item_id: latte.item, item_variant_id: latte.size, is_open_item: false })];
  // Sold a minute before the change but sent a minute after it. This sale takes the old 18 g,
  // which leaves 982; the next one, sold now, takes the new 20 g and leaves 962.
  const client_created_at = new Date(Date.parse(inAnHour) - 60_000).toISOString();
  const late = aSale(shop.outlet.id, { lines, client_created_at, queued: true });
  expect((await till.outbox.post('/v1/sales', late)).status).toBe(200);
  expect(left(beans)).toBe(982);
  await till.post('/v1/sales', aSale(shop.outlet.id, { lines }));
  expect(left(beans)).toBe(962);
});

test('how many can still be made follows the scarcest ingredient', async () => {
  const { beans, latte } = await aLatte();
  const tea = something('Teh');
  const path = `/v1/inventory/levels?outlet_id=${shop.outlet.id}`;
  const before = (await till.get(path)).body;
  // Milk is the scarcest: 1,000 / 150 gives 6 whole lattes, while the beans would do for 55.
  const ofLatte = { item_variant_id: latte.size, quantity: '6', is_derived: true, never_counted: false };
  // Its own figure would change nothing.
  const ownCount = { client_event_id: randomUUID(), outlet_id: shop.outlet.id, item_variant_id: latte.size };
  // A dish that follows from its ingredients refuses a count of its own.
  expect(
    await shop.owner.post('/v1/inventory/movements', {
      ...ownCount,
      movement_type: 'count_correction',
      count_to: '7',
    }),
  ).toMatchObject({ status: 422, body: { error: 'stock_from_recipe' } });
  expect(before.levels).toContainEqual(expect.objectContaining(ofLatte));
  // Tea has neither a recipe nor a count, so there is no figure to give for it.
  expect(JSON.stringify(before.levels)).not.toContain(tea.size);

  const waste = { client_event_id: randomUUID(), outlet_id: shop.outlet.id, item_variant_id: beans.size };
  await shop.owner.post('/v1/inventory/movements', { ...waste, movement_type: 'waste', quantity: '-950' });
  const { levels, gone } = (await till.get(`${path}&changed_since=${before.cursor}`)).body;
  // Only beans were moved, yet the latte has to be among the changes as its figure depends on
  // them: 50 g left at 18 g each make 2.
  expect(levels).toContainEqual(
    expect.objectContaining({ ...ofLatte, quantity: '2', limited_by_item_id: beans.item }),
  );
  expect(gone).not.toContain(latte.size);

  // Who uses more than there is knows better than the figure.
  await shop.owner.post('/v1/inventory/movements', {
    ...waste,
    client_event_id: randomUUID(),
    movement_type: 'waste',
    quantity: '-60',
  });
  const later = (await till.get(path)).body.levels;
  // Beans now stand at 50 − 60 = −10. An ingredient below zero no longer limits the dish, so milk
  // decides again and the figure is back at 6.
  expect(later).toContainEqual(expect.objectContaining(ofLatte));
});

// Both ways of leaving take the matcha out of the reckoning although its recipe row remains.
test.each([
  ['was removed', ({ item }: Made) => shop.owner.post(`/v1/items/${item}/archive`, {})],
  [
    'is counted no more',
    ({ item }: Made) => shop.owner.patch(`/v1/items/${item}`, { is_inventory_tracked: false }),
  ],
])('an ingredient that %s limits no dish', async (_, leave) => {
  const [matcha, milk] = [ingredient('Bubuk Matcha', 'gram', 500, 0), ingredient('Susu', 'ml', 18, 400)];
  const latte = something('Es Matcha Latte');
  await put(latte, matcha, '5');
  await put(latte, milk, '150');
  const path = `/v1/inventory/levels?outlet_id=${shop.outlet.id}`;
  const before = (await till.get(path)).body;
  const ofLatte = (quantity: string) => expect.objectContaining({ item_variant_id: latte.size, quantity });
  expect(before.levels).toContainEqual(ofLatte('0'));
  expect((await leave(matcha)).status).toBeLessThan(300);
  // Without the matcha 400 ml of milk at 150 make 2. No stock has moved, so this also checks that
  // a change to the ingredient itself reports its dishes as changed.
  expect((await till.get(`${path}&changed_since=${before.cursor}`)).body.levels).toContainEqual(ofLatte('2'));
});

test('a recipe says what one costs, as far as that is known', async () => {
  const [flour, water] = [ingredient('Tepung', 'gram', 12, 0), ingredient('Air', 'ml', undefined, 0)];
  const dough = something('Adonan');
  // With a yield of 80 %, 200 g in the dish need 200 / 0.8 = 250 g of flour, and at 12 a gram the
  // line costs 3,000.
  await put(dough, flour, '0.2', { unit: 'kg', yield_pct: '80' });
  await put(dough, water, '100');
  const path = `/v1/items/${dough.item}/recipe`;
  await shop.owner.patch(path, { parent_variant_id: dough.size, recipe_yield_qty: '2' });
  // The batch makes 2, so one costs half of its 3,000. Water has no known cost: its line says null
  // and adds nothing to the totals.
  expect(await recipeOf(dough)).toMatchObject({
    total_cost_minor: 1_500,
    batch_cost_minor: 3_000,
    rows: [
      { quantity: '200', entry_quantity: '0.2', entry_unit: 'kg', line_cost_minor: 3_000 },
      { unit_cost_minor: null, line_cost_minor: null },
    ],
  });
  // A new amount takes the old one's place, and keeps what was said about trimming.
  await put(dough, flour, '400');
  const { rows } = await recipeOf(dough);
  expect(rows).toHaveLength(2);
  expect(rows[0]).toMatchObject({ quantity: '400', yield_pct: '80' });
  // The new amount was given in the base unit, so the kilograms of the first entry are no longer
  // shown.
  expect(rows[0].entry_unit).toBeUndefined();
  const cook = await shop.staff('kitchen');
  // Looks for the word in the whole answer, so a cost field under any name containing it would
  // fail, also in nested rows.
  expect(JSON.stringify((await cook.get(path)).body)).not.toContain('cost');
});

test('a litre for Rp 400 still costs something by the millilitre', async () => {
  const water = ingredient('Air', 'ml', undefined, 0);
  const tea = something('Teh');
  await put(tea, water, '500');
  // The price by the millilitre is 0.4, which is 0 in whole minor units. The total has to come
  // from the micros: 500 × 0.4 = 200.
  const cost = { unit_cost_minor: 0, unit_cost_micros: 400_000 };
  await shop.owner.patch(`/v1/variants/${water.size}`, cost);
  expect((await recipeOf(tea)).total_cost_minor).toBe(200);
});

test('an option that is given the same ingredient again takes it once', async () => {
  const { beans, milk, latte } = await aLatte();
  const shot = option('Shot');
  await change(shot, beans, 'delta', '18');
  await change(shot, beans, 'delta', '20');
  await change(shot, milk, 'delta', '-50');
  const { rows } = (await shop.owner.get(`/v1/modifiers/${shot}/recipe`)).body;
  // The second entry for the beans replaced the first. An option may also take something away, and
  // then its cost is negative: −50 ml at 18 is −900, or −900,000,000 micros.
  expect(rows).toMatchObject([
    { quantity: '20', cost_micros: 3_600_000_000 },
    { quantity: '-50', cost_micros: -900_000_000 },
  ]);
  // The option counts twice: beans 18 + 2 × 20 = 58, which leaves 942, and milk 150 − 2 × 50 = 50,
  // which leaves 950.
  const twice = line(latte, { modifier_ids: [shot], modifier_quantities: [2] });
  await till.post('/v1/sales', aSale(shop.outlet.id, { lines: [twice] }));
  expect([beans, milk].map(left)).toEqual([942, 950]);
});

test('nothing is made of itself, or of what can’t be measured', async () => {
  const [flour, dough, bread] = [ingredient('Tepung', 'gram', 12, 0), something('Adonan'), something('Roti')];
  await put(dough, flour, '200');
  await put(bread, dough, '1');
  // The second one closes a circle over two steps, as bread contains dough and dough contains
  // flour. The overlong number is turned down as an invalid request, apart from the quantities
  // that can be read but aren't allowed.
  const refused = [
    await put(dough, dough, '1'),
    await put(flour, bread, '1'),
    await put(bread, flour, '1', { unit: 'liter' }),
    await put(bread, flour, '0'),
    await put(bread, flour, `0.${'1'.repeat(400)}`),
    await put(bread, flour, '1', { yield_pct: '101' }),
    await change(option('Ekstra'), flour, 'delta', '0'),
  ];
  expect(refused.map(({ status, body }) => [status, body.error])).toEqual([
    [422, 'recipe_cycle'],
    [422, 'recipe_cycle'],
    [422, 'recipe_unit_not_convertible'],
    [422, 'recipe_quantity_invalid'],
    [400, 'invalid_request'],
    [422, 'recipe_yield_invalid'],
    [422, 'recipe_quantity_invalid'],
  ]);
  await shop.owner.post(`/v1/items/${flour.item}/archive`);
  // Archiving alone doesn't free the ingredient: as long as a recipe names it, it can't be
  // deleted.
  expect((await shop.owner.delete(`/v1/items/${flour.item}`)).body.error).toBe('item_in_recipe');
});

test('a new size is made of the same as the others, whatever it costs', async () => {
  const [beans, latte] = [ingredient('Biji', 'gram', 180, 1_000), something('Latte')];
  await put(latte, beans, '18');
  const size = { name_localized: { 'id-ID': 'Besar' }, unit_price_minor: 30_000 };
  // Added through the route, which is what gives the new size the recipe; a size inserted into the
  // table directly has none.
  const { id } = (await shop.owner.post(`/v1/items/${latte.item}/variants`, size)).body;
  const path = `/v1/items/${latte.item}/recipe?variant_id=${id}`;
  // 18 g at 180 make 3,240. The size's own selling price of 30,000 plays no part in it.
  expect((await shop.owner.get(path)).body).toMatchObject({
    total_cost_minor: 3_240,
    rows: [{ quantity: '18' }],
  });
});

test('a size takes over the recipe of another', async () => {
  const { latte, beans, milk } = await aLatte();
  const { id: to } = shop.db.insert(itemVariants, { item_id: latte.item, unit_price_minor: 0 });
  const large = { item: latte.item, size: to };
  // Gives the target a row of its own first, to show that a copy replaces the recipe there: the
  // cup is gone afterwards.
  await put(large, ingredient('Gelas', 'pcs', 650, 5), '1', { parent_variant_id: to });
  const copy = { from_variant_id: latte.size, to_variant_ids: [to] };
  expect((await shop.owner.post(`/v1/items/${latte.item}/recipe/copy`, copy)).status).toBe(200);
  const { rows, variants } = (await shop.owner.get(`/v1/items/${latte.item}/recipe?variant_id=${to}`)).body;
  expect(rows.map((row: { component_item_variant_id: string }) => row.component_item_variant_id)).toEqual([
    beans.size,
    milk.size,
  ]);
  expect(variants).toHaveLength(2);
  // The copied rows belong to the new size alone, so deleting one leaves the latte with both of
  // its own.
  expect((await shop.owner.delete(`/v1/recipe-rows/${rows[0].id}`)).status).toBeLessThan(300);
  expect((await recipeOf(latte)).rows).toHaveLength(2);
});

test('a batch draws what went in, also below zero, and costs what that cost', async () => {
  const flour = ingredient('Tepung', 'gram', 12, 300);
  const dough = something('Adonan', {
    is_sellable: false,
    is_inventory_tracked: true,
    base_unit_label: 'pcs',
  });
  // Uses a new event id for each call unless one is given, so that repeated calls count as
  // separate batches.
  const make = (quantity: string, client_event_id = randomUUID()) =>
    shop.owner.post('/v1/production-runs', {
      client_event_id,
      outlet_id: shop.outlet.id,
      item_variant_id: dough.size,
      quantity,
    });
  expect((await make('5')).body.error).toBe('production_without_recipe');
  await put(dough, flour, '200');
  await put(dough, ingredient('Air', 'ml', undefined, 1_000), '100');
  const yields = { parent_variant_id: dough.size, recipe_yield_qty: '2' };
  await shop.owner.patch(`/v1/items/${dough.item}/recipe`, yields);

  const once = randomUUID();
  await make('5', once);
  // The same event id again, as when an answer got lost. It answers with the run but makes no
  // second batch: the stock below has moved once and the list holds one run.
  const { body: run } = await make('5', once);
  // Flour: 200 × 5 / 2 = 500 g at 12 make 6,000, or 6,000,000,000 micros, and a fifth of that for
  // one. Water has no price, hence 'partial'.
  expect(run).toMatchObject({
    status: 'partial',
    total_micros: 6_000_000_000,
    unit_cost_micros: 1_200_000_000,
  });
  // The batch needs 500 g where 300 g are booked. It isn't refused; the shelf goes to −200.
  expect([left(flour), left(dough)]).toEqual([-200, 5]);
  expect((await make('0')).body.error).toBe('recipe_quantity_invalid');
  const { runs } = (await shop.owner.get(`/v1/production-runs?outlet_id=${shop.outlet.id}`)).body;
  expect(runs).toEqual([run]);
  // What is made of it costs the same from now on.
  const bread = something('Roti');
  await put(bread, dough, '1');
  expect((await recipeOf(bread)).total_cost_minor).toBe(1_200);
  // It was a slip, and one press too many.
  for (const _ of [1, 2]) {
    // A new event id each time, so the second undo isn't recognised as a repeat. It has to leave
    // the stock alone because the run is already undone.
    const body = { client_event_id: randomUUID() };
    expect((await shop.owner.post(`/v1/production-runs/${run.id}/undo`, body)).status).toBe(204);
    expect([left(flour), left(dough)]).toEqual([300, 0]);
  }
  const after = await shop.owner.get(`/v1/production-runs?outlet_id=${shop.outlet.id}`);
  expect(after.body.runs).toEqual([]);
});

test('what was made by a slip leaves no price on what had been counted before', async () => {
  const [flour, dough] = [ingredient('Tepung', 'gram', 9, 1_000), ingredient('Adonan', 'pcs', undefined, 10)];
  await put(dough, flour, '200');
  const shelf = { outlet_id: shop.outlet.id, item_variant_id: dough.size };
  const run = { client_event_id: randomUUID(), ...shelf, quantity: '2' };
  const { id } = (await shop.owner.post('/v1/production-runs', run)).body;
  // Two doughs take 400 g at 9, that is 1,800 for one. The ten that were counted without a price
  // take it on too: 12 × 1,800 = 21,600.
  expect(levelOf(shop.db, shelf)).toMatchObject({ quantity: '12', worth: 21_600 });
  await shop.owner.post(`/v1/production-runs/${id}/undo`, { client_event_id: randomUUID() });
  // Taking back only the two would leave ten doughs at a price that came from the slip alone, so
  // the worth has to return to 0.
  expect(levelOf(shop.db, shelf)).toMatchObject({ quantity: '10', worth: 0 });
});

test('eggs that are weighed from now on go into a dish as before, and their tray ends', async () => {
  const about = { kind: 'good', is_inventory_tracked: true, alt_units: [{ label: 'papan', factor: 30 }] };
  const egg = something('Telur', about);
  const shelf = { outlet_id: shop.outlet.id, item_variant_id: egg.size };
  bookCount(shop.db, { ...shelf, counted: 60, at: new Date(Date.now() - 60_000).toISOString() });
  const rice = something('Nasi Goreng');
  await put(rice, egg, '2');
  const cake = something('Bolu');
  await put(cake, egg, '1', { unit: 'papan' });
  expect((await recipeOf(cake)).rows).toMatchObject([{ entry_quantity: '1', entry_unit: 'papan' }]);
  const weighed = { kind: 'weight', weight_unit_label: 'kg', unit_price_minor: 28_000 };
  // The recount of 60 eggs as 3.6 kg sets the rate: one egg is 0.06 kg from now on.
  const stock_recount = [{ ...shelf, quantity: '3.6' }];
  const { item } = (await shop.owner.patch(`/v1/items/${egg.item}`, { ...weighed, stock_recount })).body;
  expect(item.alt_units).toEqual([]);
  const [eggs] = (await recipeOf(cake)).rows;
  // A tray of 30 eggs becomes 30 × 0.06 = 1.8 kg. The tray ended with the old unit, so the row can
  // no longer be shown in it.
  expect([eggs.quantity, eggs.entry_unit]).toEqual(['1.8', undefined]);
  await till.post('/v1/sales', aSale(shop.outlet.id, { lines: [line(rice)] }));
  // Two eggs are 0.12 kg, and 3.6 − 0.12 leaves 3.48.
  expect(left(egg)).toBe(3.48);
});

test('what a till sold without a connection takes no ingredients where it was counted by itself until later', async () => {
  const cake = something('Bolu', { is_inventory_tracked: true });
  bookCount(shop.db, {
    outlet_id: shop.outlet.id,
    item_variant_id: cake.size,
    counted: 9,
    at: new Date().toISOString(),
  });
  const flour = ingredient('Tepung', 'gram', 15, 1_000);
  const sell = (client_created_at: number) => {
    const said = { queued: true, client_created_at: new Date(client_created_at).toISOString() };
    return till.outbox.post('/v1/sales', aSale(shop.outlet.id, { lines: [line(cake)], ...said }));
  };
  // Taken before the clock is moved on, so it lies ahead of the change from counting the cake to
  // making it by recipe.
  const before = Date.now();
  vi.useFakeTimers({ toFake: ['Date'], now: before + 60_000 });
  await shop.owner.patch(`/v1/items/${cake.item}`, { is_inventory_tracked: false });
  await put(cake, flour, '100');
  // At that time the cake was counted by itself, so this late sale must not touch the flour,
  // although the cake has a recipe by the time it arrives.
  await sell(before);
  expect(left(flour)).toBe(1_000);
  await sell(Date.now());
  expect(left(flour)).toBe(900);
});

test('a copy of an item is made of the same', async () => {
  const [latte, milk] = [something('Latte'), ingredient('Susu', 'ml', 20, 1_000)];
  const row = { component_item_variant_id: milk.size, quantity: '150', unit: 'ml' };
  await shop.owner.post(`/v1/items/${latte.item}/recipe`, row);
  // Yield and stock mode are set to something other than their defaults, otherwise the copy would
  // look right without having taken them over.
  await shop.owner.patch(`/v1/items/${latte.item}/recipe`, {
    parent_variant_id: latte.size,
    recipe_yield_qty: '2',
  });
  await shop.owner.patch(`/v1/items/${latte.item}`, { stock_mode: 'from_stock' });
  const copy = { name_localized: { 'id-ID': 'Latte Dingin' }, kind: 'menu_item', unit_price_minor: 0 };
  const { item } = (await shop.owner.post('/v1/items', { ...copy, copy_of: latte.item })).body;
  const recipe = (await shop.owner.get(`/v1/items/${item.id}/recipe`)).body;
  expect(recipe).toMatchObject({
    stock_mode: 'from_stock',
    recipe_yield_qty: '2',
    rows: [{ quantity: '150' }],
  });
});

test('fried rice takes the raw rice of its cooked rice, costs as much, and says how often that will do', async () => {
  const [raw, egg] = [ingredient('Beras', 'gram', 15, 1000), ingredient('Telur', 'pcs', 2_000, 50)];
  const [cooked, fried] = [something('Nasi Putih'), something('Nasi Goreng')];
  await put(cooked, raw, '100');
  await put(fried, cooked, '2');
  await put(fried, raw, '10');
  await put(fried, egg, '1');
  const extra = option('Tambah nasi');
  await change(extra, cooked, 'delta', '1');
  // Two portions of cooked rice at 100 × 15, 10 g of raw rice and one egg; the cost of the cooked
  // rice comes from its own recipe.
  expect(await recipeOf(fried)).toMatchObject({ total_cost_minor: 2 * 1_500 + 150 + 2_000 });
  await till.post('/v1/sales', aSale(shop.outlet.id, { lines: [line(fried, { modifier_ids: [extra] })] }));
  // Raw rice goes in by three ways: 200 g through two portions, 10 g directly and 100 g through
  // the option, 310 g in all.
  expect([left(raw), left(egg)]).toEqual([690, 49]);
  const { levels } = (await shop.owner.get(`/v1/inventory/levels?outlet_id=${shop.outlet.id}`)).body;
  const dish = levels.find((level: { item_id: string }) => level.item_id === fried.item);
  // One dish needs 210 g of raw rice over both ways, so 690 g make 3. Looking at the direct 10 g
  // alone would give 69 and name the eggs as the limit.
  expect(dish).toMatchObject({ quantity: '3', limited_by_item_id: raw.item });

  // A pot that was cooked ahead is taken as it is.
  await shop.owner.patch(`/v1/items/${cooked.item}`, {
    is_inventory_tracked: true,
    stock_mode: 'from_stock',
  });
  const pot = { outlet_id: shop.outlet.id, item_variant_id: cooked.size };
  bookCount(shop.db, { ...pot, counted: 20, at: new Date(Date.now() - 60_000).toISOString() });
  await till.post('/v1/sales', aSale(shop.outlet.id, { lines: [line(fried)] }));
  // Cooked rice from stock is no longer taken apart: two portions leave the pot, and raw rice
  // loses just the 10 g that go in directly.
  expect([left(raw), left(cooked)]).toEqual([680, 18]);
});

// Goods have their yield changed with the unit, from 1 kg to 1,000 g, while a service keeps its
// recipe by the kilogram. Both have to arrive at the same flour.
test.each(['goods', 'service'] as const)(
  'what takes flour by the kilo takes as much once it is sold by the gram: a %s',
  async (revenue_class) => {
    const flour = ingredient('Tepung', 'gram', 12, 10_000);
    const cookies = something('Kue Kering', { kind: 'weight', weight_unit_label: 'kg', revenue_class });
    await put(cookies, flour, '600');
    const inAnHour = new Date(Date.now() + 3_600_000).toISOString();
    const plan = { parent_variant_id: cookies.size, valid_from: inAnHour };
    const { id } = (await till.post(`/v1/items/${cookies.item}/recipe/plan`, plan)).body;
    // Changes the waiting recipe, so that the change of unit has to reach the plan as well as the
    // recipe in use.
    await put(cookies, flour, '500', { parent_variant_id: id });
    const byGram = await shop.owner.patch(`/v1/items/${cookies.item}`, { weight_unit_label: 'gram' });
    expect(byGram.status).toBe(200);
    const sell = () =>
      till.post(
        '/v1/sales',
        aSale(shop.outlet.id, { lines: [line(cookies, { quantity: 2_000, weight_unit_label: 'gram' })] }),
      );
    await sell();
    // 2,000 g are 2 kg at 600 g of flour each, which takes 1,200 from 10,000.
    expect(left(flour)).toBe(8_800);
    server.timer.run(inAnHour);
    vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(inAnHour) + 60_000 });
    await sell();
    // Now by the plan: 2 kg at 500 g take 1,000 more. A plan whose yield had stayed at 1 would
    // take a thousand times that for goods.
    expect(left(flour)).toBe(7_800);
  },
);
