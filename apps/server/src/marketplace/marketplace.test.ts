/*
 * Plays a marketplace against a running test server: news is told directly through hearOfOrder,
 * and the results are read back over HTTP, from the stock and from the books. The tests share one
 * server, while openOnlineShop sets up a business with its own shop and listings for most of them.
 * Expected figures follow from its defaults, 3 umbrellas an order at 55,000 each, so changing
 * those shifts the sums in several tests.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { itemVariants } from '../catalog/itemRows.ts';
import { openShop } from '../preorder/shop.fixture.ts';
import { someGoods } from '../stock/goods.fixture.ts';
import { stockMoves } from '../stock/ledger.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { hearOfOrder, linkListing, type OrderNews } from './hearOfOrder.ts';
import { marketplaceListings, marketplaceOrders, marketplaceShops } from './rows.ts';

const server = await startTestServer();
afterAll(() => server.close());

/** A shop that sells umbrellas online, of which so many are on the shelf, and key rings that are linked to nothing. */
async function openOnlineShop(left: number) {
  const business = await server.business();
  const { db, outlet, owner } = business;
  const umbrellas = someGoods(business, left);
  // The return task further down is expected to show this cost.
  db.update(itemVariants, umbrellas.id, { unit_cost_minor: 8_000 });
  const shop = db.insert(marketplaceShops, {
    outlet_id: outlet.id,
    platform: 'fake',
    name: 'Serambi Online',
    is_receiving: true,
  });
  // Both listings share the price; three units at 55,000 make the 165,000 that the books are
  // checked for.
  const listing = { shop_id: shop.id, price_minor: 55_000 };
  db.insert(marketplaceListings, {
    ...listing,
    external_id: 'payung',
    title: 'Payung Lipat',
    item_variant_id: umbrellas.id,
  });
  // Without an item_variant_id no stock can be booked for it, which the tests about unlinked goods
  // depend on.
  db.insert(marketplaceListings, { ...listing, external_id: 'gantungan', title: 'Gantungan Kunci' });
  // Whatever a test passes replaces the default as a whole, so lines given by a test are the
  // complete list and not an addition.
  const hear = (external_order_no: string, news: Partial<OrderNews> = {}) =>
    hearOfOrder({ db, now: new Date().toISOString(), publish: () => {} }, shop, {
      external_order_no,
      status: 'to_pack',
      ordered_at: new Date().toISOString(),
      lines: [{ external_id: 'payung', quantity: 3 }],
      ...news,
    });
  const at = `outlet_id=${outlet.id}`;
  const read = async (path: string) => (await owner.get(`/v1/marketplace/${path}`)).body;
  return {
    business,
    shop,
    umbrellas,
    hear,
    count: () => read(`orders/count?${at}`),
    inbox: () => read(`orders?${at}`),
    pickList: (query = '') => read(`picklist?${at}${query}`),
    task: (id: string) => read(`returns/${id}`),
    // The body comes last, so a test can send its own client_event_id to repeat the same event;
    // otherwise each call is a new one.
    say: (id: string, body: object) =>
      owner.post(`/v1/marketplace/returns/${id}/outcome`, {
        client_event_id: randomUUID(),
        claim_case_no: '',
        ...body,
      }),
  };
}

test('a parcel leaves the shelf once, without what was cancelled, whatever is told again or too late', async () => {
  const { business, shop, hear, umbrellas, count, inbox } = await openOnlineShop(10);
  // Of 3 units 1 is cancelled, so 2 are to leave.
  const lines = [{ external_id: 'payung', quantity: 3, cancelled: 1 }];
  hear('A1', { lines });
  hear('A2', { cancel_requested: true });
  // Both orders wait to be packed, and the one with a wish to cancel is also the one counted under
  // packer.
  expect(await count()).toEqual({ count: 2, shops: 1, packer: 1, to_pack: 2 });
  expect(umbrellas.left()).toBe('10');
  const { body } = await business.owner.get(`/v1/inventory/levels?outlet_id=${shop.outlet_id}`);
  // Waiting orders hold stock without moving it: 2 units for A1 and 3 for A2, which still counts
  // although its buyer wants to cancel.
  expect(body.levels).toMatchObject([{ quantity: '10', held_for_marketplace: { qty: '5' } }]);
  // Just the first 'shipped' and the 'completed' take the order further. The repeated 'shipped',
  // the step back to 'to_pack' and the late 'cancelled' aren't among the next steps of the status
  // it has by then.
  for (const status of ['shipped', 'shipped', 'to_pack', 'completed', 'cancelled'] as const)
    hear('A1', { lines, status });
  // Cancelling before packing takes nothing from the shelf, and a cancelled order has no next
  // status, so the 'shipped' after it changes nothing. The 8 left are 10 less the 2 of A1.
  hear('A2', { status: 'cancelled' });
  hear('A2', { status: 'shipped' });
  expect(umbrellas.left()).toBe('8');
  const { sections } = await inbox();
  const states = sections
    .at(-1)
    .orders.map((order: Record<string, string>) => [order['external_order_no'], order['status']]);
  expect(Object.fromEntries(states)).toEqual({ A1: 'completed', A2: 'cancelled' });
});

test('whoever packs reads what to take, what is short, and what to look for without the till', async () => {
  const { hear, inbox, pickList } = await openOnlineShop(2);
  // The deadline has to lie in the past for the pick list to call the order late.
  const first = hear('A1', { ship_by_at: '2026-01-01T00:00:00.000Z', buyer_note: 'Biru semua' });
  // These 3 umbrellas don't add to the shortage, which stays at 3 needed and not 6, but the pick
  // list shows them under cancel_requested.
  hear('A2', { cancel_requested: true });
  hear('A3', { lines: [{ external_id: 'gantungan', quantity: 2 }] });
  const { stock_short, sections } = await inbox();
  expect(stock_short).toMatchObject([{ order_ids: [first.id], name: 'Susu', need: 3, recorded: 2 }]);
  // Sorted, so that the order in which the entries come doesn't matter: two are from A2 and one
  // from A3.
  expect(sections[0].orders.map(({ action }: { action: string }) => action).sort()).toEqual([
    'answer_cancellation',
    'hold_packing',
    'link_listing',
  ]);
  const { lines, held } = await pickList();
  expect(lines).toMatchObject([
    {
      recorded: 2,
      orders: [{ units: 3, late: true, buyer_note: 'Biru semua' }],
      cancel_requested: [{ units: 3 }],
    },
  ]);
  expect(held).toMatchObject([{ external_order_no: 'A3', pack_badge: 'belum_terhubung', units: 2 }]);
  // Asking for certain orders narrows the held ones, too; the random id matches no order and is
  // passed over without an error.
  expect((await pickList(`&order_ids=${first.id},${randomUUID()}`)).held).toEqual([]);
});

test('a parcel gets nothing that is put aside for somebody who ordered it at the counter', async () => {
  const { db, outlet, owner, umbrellas, order, act } = await openShop(server);
  const { order_id } = await order();
  // One piece that is ready for the counter order is no longer free for the marketplace, and the
  // two checks at the end see 1 free against 2 needed.
  await act(order_id, 'lines-ready', { goods_ready_qty: 1 });
  const shop = db.insert(marketplaceShops, {
    outlet_id: outlet.id,
    platform: 'fake',
    name: 'Serambi Online',
    is_receiving: true,
  });
  const listing = { shop_id: shop.id, external_id: 'payung', title: 'Payung', price_minor: 55_000 };
  db.insert(marketplaceListings, { ...listing, item_variant_id: umbrellas(1).item_variant_id! });
  const now = new Date().toISOString();
  hearOfOrder({ db, now, publish: () => {} }, shop, {
    external_order_no: 'A1',
    status: 'to_pack',
    ordered_at: now,
    lines: [{ external_id: 'payung', quantity: 2 }],
  });
  const read = async (path: string) =>
    (await owner.get(`/v1/marketplace/${path}?outlet_id=${outlet.id}`)).body;
  expect((await read('orders')).stock_short).toMatchObject([{ need: 2, recorded: 1 }]);
  expect((await read('picklist')).lines).toMatchObject([{ recorded: 1 }]);
});

test('what came back is written down once, and what is spoilt is a loss', async () => {
  const { business, hear, umbrellas, task, say } = await openOnlineShop(10);
  hear('A1', { status: 'shipped' });
  expect((await business.owner.get(`/v1/marketplace/returns/${randomUUID()}`)).body.error).toBe(
    'marketplace_return_not_found',
  );
  const { id } = hear('A1', { status: 'returned' });
  // The news of a return brings nothing back by itself. The 3 units stay off the shelf until
  // somebody says what became of them.
  expect(umbrellas.left()).toBe('7');
  const [line] = (await task(id)).lines;
  expect(line).toMatchObject({ quantity: 3, unit_cost_minor: 8_000, unit_sold_minor: 55_000 });
  const NONE = { good: 0, damaged: 0, not_returned: 0 };
  // What the till believes has been recorded so far; the route compares it with the stored counts
  // before it accepts anything.
  const knowing = { expected_recorded: { [line.line_id]: NONE } };
  const units = (chosen: object) => ({ lines: { [line.line_id]: { ...NONE, ...chosen } } });
  // Four can't come back of the 3 that left.
  expect((await say(id, { ...knowing, ...units({ good: 4 }) })).body.error).toBe(
    'marketplace_return_outcome_invalid',
  );
  const outcome = { client_event_id: randomUUID(), ...knowing, ...units({ good: 1 }) };
  // The second call repeats the client_event_id and still gets 204. Its expectation is outdated by
  // then and would earn a 409 if it were handled anew, so the repeat must be answered without
  // recording the unit twice: 7 and 1 make 8.
  for (const _time of [1, 2]) expect((await say(id, outcome)).status).toBe(204);
  expect(umbrellas.left()).toBe('8');
  // A new event with the old expectation is refused, because one good unit has been recorded
  // since.
  expect(await say(id, { ...knowing, ...units({ damaged: 1 }) })).toMatchObject({
    status: 409,
    body: { error: 'marketplace_return_outcome_changed' },
  });
  const recorded = { expected_recorded: { [line.line_id]: { ...NONE, good: 1 } } };
  // The damaged unit is booked back in and straight out again as waste, and the one that never
  // returned moves nothing, so the shelf stays at 8.
  await say(id, { ...recorded, ...units({ damaged: 1, not_returned: 1 }) });
  expect(umbrellas.left()).toBe('8');
  // The earlier outcome had nothing damaged, so its waste move of zero units must not show up
  // here.
  expect(business.db.list(stockMoves, { kind: 'waste' })).toMatchObject([{ quantity: -1 }]);
});

test('people of other outlets and the kitchen get nothing of it', async () => {
  const { business, hear, shop } = await openOnlineShop(10);
  const { id } = hear('A1', { status: 'returned' });
  const other = await business.staff('cashier', { outlet_ids: [randomUUID()] });
  const at = `outlet_id=${shop.outlet_id}`;
  // The path of a return names no outlet, yet it has to be refused as well, going by the outlet of
  // the order.
  for (const path of [`orders/count?${at}`, `orders?${at}`, `picklist?${at}`, `returns/${id}`]) {
    expect((await other.get(`/v1/marketplace/${path}`)).body.error).toBe('outlet_not_accessible');
  }
  const cook = await business.staff('kitchen');
  expect((await cook.get(`/v1/marketplace/orders?${at}`)).body.error).toBe('capability_denied');
});

test('the trial marketplace orders and ships once, however often its buttons are pressed', async () => {
  const { business, shop, umbrellas } = await openOnlineShop(10);
  const { db } = business;
  const press = async (what: string, fields: Record<string, string>) => {
    const body = new FormData();
    for (const [name, value] of Object.entries(fields)) body.set(name, value);
    // The action goes in before the question mark so that the query of the page's own address
    // stays intact.
    const address = server.ownPage('/v1/trial-marketplace').replace('?', `/${what}?`);
    return fetch(address, { method: 'POST', body });
  };
  const listing = db.first(marketplaceListings, { external_id: 'payung' })!.id;
  const order = { shop: shop.id, number: 'TC000001', listing, units: '2', hours: '24', note: '<b>' };
  for (const _time of [1, 2]) expect(await (await press('order', order)).text()).toContain('TC000001');
  // Pressing twice with the same number has to end in a single order.
  const [only, ...others] = db.list(marketplaceOrders);
  expect(others).toEqual([]);
  // Two units leave at the first press, and the second finds the order already shipped: 10 less 2
  // is 8.
  for (const _time of [1, 2]) await press('step', { order: only!.id, act: 'ship' });
  expect(umbrellas.left()).toBe('8');
  expect((await fetch(`${server.url}/v1/trial-marketplace?key=x`)).status).toBe(403);
});

test('a parcel is a sale from the courier on, paid out once it has arrived, and undone when it comes back', async () => {
  const { business, hear, umbrellas } = await openOnlineShop(10);
  // The calendar day seven hours ahead of UTC: at 18:00 UTC it is already the next day there, and
  // a balance as of the UTC date could miss today's entries.
  const day = new Date(Date.now() + 7 * 3_600_000).toISOString().slice(0, 10);
  const books = async () => {
    const { accounts } = (await business.owner.get(`/v1/accounting/trial-balance?as_of=${day}`)).body;
    // Debit less credit, so income comes out negative.
    const sums = accounts.map(({ code, debit, credit }: Record<string, number>) => [code, debit! - credit!]);
    // An account that isn't in the answer becomes undefined, which toEqual treats as absent; that
    // is why books without entries equal an empty object.
    const { 11002: bank, 12003: owed, 41005: sold } = Object.fromEntries(sums);
    return { bank, owed, sold };
  };
  hear('A1');
  expect(await books()).toEqual({});
  hear('A1', { status: 'shipped' });
  expect(await books()).toEqual({ owed: 165_000, sold: -165_000 });
  hear('A1', { status: 'completed' });
  // On completion the amount moves from what is owed to the bank, and the sale itself stays as it
  // was.
  expect(await books()).toEqual({ bank: 165_000, sold: -165_000 });
  hear('A1', { status: 'returned' });
  expect(await books()).toEqual({});
  // The money is undone at once, but the goods aren't back on the shelf, since no outcome has been
  // given.
  expect(umbrellas.left()).toBe('7');
});

test('what has left by hand is off the shelf once somebody says what it was', async () => {
  const { business, hear, umbrellas } = await openOnlineShop(10);
  const { db } = business;
  const lines = [{ external_id: 'gantungan', quantity: 2 }];
  // It leaves while its listing is unlinked, so no stock is booked yet.
  hear('A1', { status: 'shipped', lines });
  hear('A2', { lines });
  const listing = db.first(marketplaceListings, { external_id: 'gantungan' })!;
  const telling = { db, now: new Date().toISOString(), publish: () => {} };
  linkListing(telling, listing, umbrellas.id);
  // Linking catches up on the 2 units of A1. A2 hasn't shipped, so it isn't touched until its own
  // news comes.
  expect(umbrellas.left()).toBe('8');
  hear('A2', { status: 'shipped', lines });
  // The listing is read again because linkListing goes by the row it is handed: one that already
  // has a variant gets no catching up, while the old row would book A1 a second time.
  linkListing(telling, db.get(marketplaceListings, listing.id), umbrellas.id);
  expect(umbrellas.left()).toBe('6');
});
