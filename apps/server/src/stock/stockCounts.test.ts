/*
 * Runs stock counts through their HTTP routes: opening, entering from several devices, finishing
 * and cancelling. Each entry says how long ago it was made, which lets a test place a count before
 * or after a sale without waiting. The helpers share the current business, which is made anew
 * before each test, while the server stays the same.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import type { Client } from '../testing/client.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { someGoods } from './goods.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
beforeEach(async () => {
  shop = await server.business();
});

const MINUTE = 60_000;
/**
 * A sale takes a point in time, an entry its age in milliseconds. Both are given in minutes here,
 * so they can be compared within a test.
 */
const ago = (minutes: number) => new Date(Date.now() - minutes * MINUTE).toISOString();

/**
 * Answers the count itself, which is the one already open if there is one. Default arguments are
 * evaluated at each call, so shop.owner belongs to the business of the running test.
 */
const begin = async (client: Client = shop.owner, about: object = { scope: 'all' }) =>
  (
    await client.post('/v1/stock-counts', {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      ...about,
    })
  ).body;
/**
 * Each call makes a new id, so sending the same object again is how a test repeats an entry. A
 * quantity of null takes the figure back.
 */
const entry = (size: { id: string }, quantity: string | null, minutes = 0, kind = 'set') => ({
  id: randomUUID(),
  item_variant_id: size.id,
  kind,
  quantity,
  ago_ms: minutes * MINUTE,
});
/**
 * The owner counts on the tablet and anybody else on the phone. The device matters, because
 * entries are kept in order per client_id.
 */
const enter = (count: { id: string }, entries: object[], client: Client = shop.owner) =>
  client.post(`/v1/stock-counts/${count.id}/entries`, {
    client_id: client === shop.owner ? 'tablet' : 'phone',
    entries,
  });
/**
 * The number is that of all entries stored so far, not of the things counted. A different number
 * is refused.
 */
const finish = (count: { id: string }, entries: number, client: Client = shop.owner, headers = {}) => {
  const body = { client_event_id: randomUUID(), entries };
  return client.post(`/v1/stock-counts/${count.id}/finish`, body, headers);
};

test('what is sold or delivered between the shelf and the booking is no difference', async () => {
  // Tea starts with an unknown stock, unlike the other two.
  const [milk, bread, tea] = [someGoods(shop, 15), someGoods(shop, 8), someGoods(shop, null)];
  const count = await begin();
  milk.sell(2, ago(20));
  // 13 should be there, and one is missing.
  const { body } = await enter(count, [entry(milk, '12', 10), entry(bread, '8', 10), entry(tea, '5', 10)]);
  // Milk had 15 and sold 2 before it was counted, so 13 are expected. Nothing can be expected of
  // tea.
  expect(body.figures.map((figure: { expected: string }) => figure.expected)).toEqual(['13', '8', null]);
  // This sale and the delivery come after the counting, so they are applied on top of it: 12 - 3 =
  // 9 milk and 8 + 24 = 32 bread.
  milk.sell(3, ago(5));
  await bread.receive({ quantity: 24 });
  expect((await finish(count, 3)).body).toMatchObject({ counted: 3, differences: 1, skipped: 0 });
  expect([milk.left(), bread.left(), tea.left()]).toEqual(['9', '32', '5']);
  // A till without a connection brings a sale from before the count: whoever counted has seen it, and nothing is missing.
  milk.sell(1, ago(15));
  // The sale lies 15 minutes back and the count 10, so the 12 already left it out. The missing one
  // is now explained, which brings the differences from 1 to 0.
  expect(milk.left()).toBe('9');
  const { last } = (await shop.owner.get(`/v1/stock-counts?outlet_id=${shop.outlet.id}`)).body;
  expect(last).toMatchObject({ counted: 3, differences: 0 });
});

test('two phones count together, in whatever order and however often their figures arrive', async () => {
  const milk = someGoods(shop, 10);
  const dimas = await shop.staff('manager');
  const count = await begin();
  // An outlet has one open count at a time, so the second phone joins it although it asked for
  // another scope.
  expect((await begin(dimas, { scope: 'moved' })).id).toBe(count.id);
  const another = entry(milk, '4', 2, 'add');
  await enter(count, [another], dimas);
  await enter(count, [another], dimas);
  // Typed before, on a phone that had no connection.
  const { body } = await enter(count, [entry(milk, '99', 8), entry(milk, '6', 5)]);
  // The 6 was set after the 99 and replaces it, and the 4 added later makes 10. Three entries are
  // stored, since the repeated one has a known id. The latest entry decides who counted.
  expect(body).toMatchObject({
    entries: 3,
    figures: [{ counted: '10', counted_by: dimas.user.display_name }],
  });
  expect((await enter(count, [entry(milk, null)])).body).toMatchObject({ figures: [], cleared: [milk.id] });
});

test('what one device sends later was counted later, however slow the way was', async () => {
  const milk = someGoods(shop, 10);
  const count = await begin();
  await enter(count, [entry(milk, '12')]);
  // By its age this entry would come before the 12, which would then replace it and leave 12. It
  // is moved up to the time of the tablet's previous entry instead, so 12 + 1 = 13.
  const { body } = await enter(count, [entry(milk, '1', 1, 'add')]);
  expect(body.figures[0].counted).toBe('13');
});

test('a figure is only scanned until somebody types or confirms it', async () => {
  const milk = someGoods(shop, 10);
  const count = await begin();
  const figureAfter = async (quantity: string, kind: string) =>
    (await enter(count, [entry(milk, quantity, 0, kind)])).body.figures[0];
  expect(await figureAfter('1', 'add')).toMatchObject({ counted: '1', is_scanned: true });
  expect(await figureAfter('9', 'set')).not.toHaveProperty('is_scanned');
  // A scan on top of a typed figure doesn't turn it back into a scanned one.
  expect(await figureAfter('1', 'add')).not.toHaveProperty('is_scanned');
});

test('nobody books what they have not looked through, and a count ends once', async () => {
  const milk = someGoods(shop, 10);
  const count = await begin();
  // Zero is the right number of entries here, so the refusal comes from there being nothing to
  // book.
  expect((await finish(count, 0)).body.error).toBe('stock_count_empty');
  await enter(count, [entry(milk, '7')]);
  expect((await finish(count, 0)).body.error).toBe('stock_count_changed');
  expect((await finish(count, 1)).status).toBe(200);
  const late = await enter(count, [entry(milk, '3')]);
  expect([late.status, late.body.error]).toEqual([409, 'stock_count_closed']);
  expect((await finish(count, 1)).body.error).toBe('stock_count_closed');
  expect(milk.left()).toBe('7');
});

test('a newer count of one thing stands, and what is no longer kept in stock is left out', async () => {
  const [milk, bread, tea] = [someGoods(shop, 10), someGoods(shop, 10), someGoods(shop, 10)];
  const count = await begin();
  await enter(count, [entry(milk, '7', 5), entry(bread, '9', 5), entry(tea, '9', 5)]);
  // This correction is made now and the entries are five minutes old, so the 8 stands and the 7 is
  // skipped.
  await shop.owner.post('/v1/inventory/movements', {
    client_event_id: randomUUID(),
    ...milk.shelf,
    movement_type: 'count_correction',
    count_to: '8',
  });
  await shop.owner.patch(`/v1/items/${bread.item.id}`, { is_inventory_tracked: false });
  // Only tea is booked, from 10 to 9. Milk has the newer count and bread is no longer tracked.
  expect((await finish(count, 3)).body).toMatchObject({ counted: 1, differences: 1, skipped: 2 });
  expect([milk.left(), bread.left(), tea.left()]).toEqual(['8', undefined, '9']);
});

test('an item that is deleted while people count leaves the others to be counted', async () => {
  const [milk, typo] = [someGoods(shop, 10), someGoods(shop, null)];
  const count = await begin();
  await enter(count, [entry(typo, '3')]);
  const path = `/v1/items/${typo.item.id}`;
  await shop.owner.post(`${path}/archive`, { client_event_id: randomUUID() });
  expect((await shop.owner.delete(path)).status).toBe(204);

  expect((await begin()).figures).toEqual([]);
  // The entry for the deleted item is passed over without an error, and its id comes back as
  // cleared so the device can drop the figure.
  const { body } = await enter(count, [entry(typo, '4'), entry(milk, '9')]);
  expect(body).toMatchObject({ figures: [{ item_variant_id: milk.id }], cleared: [typo.id] });
  // Sends back the number the server has just given, so the test doesn't depend on whether entries
  // of a deleted item still count.
  expect((await finish(count, body.entries)).body).toMatchObject({ counted: 1, differences: 1 });
});

test('a cashier counts alone, sees no costs, and needs one PIN at the end', async () => {
  const [cashier, manager] = [await shop.staff('cashier'), await shop.staff('manager')];
  const goods = [someGoods(shop, 3), someGoods(shop, 3)];
  await goods[0]!.receive({ quantity: 1, unit_cost_minor: 5_000 });
  const count = await begin(cashier);
  const { body } = await enter(count, [entry(goods[0]!, '2'), entry(goods[1]!, '2')], cashier);
  expect(body.figures[0]).not.toHaveProperty('worth_minor');
  // The owner gets the same open count, with costs: 3 + 1 should be there and 2 are, so 2 at 5,000
  // are missing.
  expect((await begin()).figures[0]).toMatchObject({ worth_minor: -10_000 });
  expect((await finish(count, 2, cashier)).body.error).toBe('manager_override_required');
  const cancelled = await cashier.post(`/v1/stock-counts/${count.id}/cancel`, {
    client_event_id: randomUUID(),
  });
  expect(cancelled.body.error).toBe('manager_override_required');
  const asked = { user_id: manager.user.id, outlet_id: shop.outlet.id, pin: '1234' };
  const { token } = (
    await cashier.post('/v1/auth/manager-override', { ...asked, capability: 'inventory.adjust' })
  ).body;
  const approved = { 'X-Manager-Override': `Bearer ${token}` };
  // One approval is enough for both differences. The refused attempts before it left the count
  // open.
  expect((await finish(count, 2, cashier, approved)).body).toMatchObject({ differences: 2 });
});

test('what has moved since it was counted can be counted alone', async () => {
  // The second one stays unsold and must not turn up among what has moved.
  const [milk] = [someGoods(shop, 10), someGoods(shop, 10)];
  milk.sell(1);
  const { body } = await shop.owner.get(`/v1/stock-counts?outlet_id=${shop.outlet.id}`);
  expect(body).toMatchObject({ open: null, last: null, moved: 1 });
  expect((await begin(shop.owner, { scope: 'moved' })).moved_ids).toEqual([milk.id]);
});
