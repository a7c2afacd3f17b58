/*
 * Asks the inventory routes for stock levels, for changes since a cursor and for batches that are
 * about to expire. The tests share one server and one shop, so goods that one adds are there for
 * the next. `anItem` adds goods and returns the id of their variant, by which counts and batches
 * are booked, and `itemOf` leads back to the item. The first test needs its place, since it
 * expects the whole list to hold its own two goods.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { addItem, type ItemRow, itemVariants } from '../catalog/itemRows.ts';
import { aLine, anOrder, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { stockBatches } from './batches.ts';
import { bookCount } from './ledger.ts';

let server: TestServer;
let shop: TestBusiness;
beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
});
afterAll(() => server.close());

function anItem(name: string, sku: string, more: Partial<ItemRow> = {}) {
  const item = {
    kind: 'good',
    unit_price_minor: 20_000,
    is_sellable: true,
    is_inventory_tracked: true,
    ...more,
  };
  const { id } = addItem(shop.db, { ...item, name_localized: { 'en-US': 'x', 'id-ID': name } });
  return shop.db.insert(itemVariants, { item_id: id, sku, unit_price_minor: 20_000 }).id;
}

test('lists what is counted, and takes what nobody has counted yet for unknown', async () => {
  const [beans, cups] = [anItem('Biji kopi', 'BJ', { reorder_threshold: 3 }), anItem('Gelas', 'GL')];
  anItem('Kopi susu', 'KS', { is_inventory_tracked: false });
  const at = new Date().toISOString();
  bookCount(shop.db, { outlet_id: shop.outlet.id, item_variant_id: beans, counted: 2.5, at });
  // Counted at another outlet only, so for this one the cups are still unknown: quantity 0 with
  // `never_counted`, and not a count that found none.
  bookCount(shop.db, { outlet_id: crypto.randomUUID(), item_variant_id: cups, counted: 9, at });
  const { body } = await shop.owner.get(`/v1/inventory/levels?outlet_id=${shop.outlet.id}&reserved=split`);
  const known = { item_name: 'Biji kopi', sku: 'BJ', quantity: '2.5', reorder_threshold: 3 };
  expect(body.levels).toMatchObject([
    { item_variant_id: beans, ...known, never_counted: false },
    { item_variant_id: cups, quantity: '0', never_counted: true, held_in_open_bills: null },
  ]);
  expect(body.levels).toHaveLength(2);
});

test('a till that has the list gets what has changed', async () => {
  const ids = ['Teh', 'Gula', 'Sirup'].map((name) => anItem(name, name));
  const path = `/v1/inventory/levels?outlet_id=${shop.outlet.id}`;
  const changes = async (since: string) => {
    const { body } = await shop.owner.get(`${path}&changed_since=${since}`);
    const changed = body.levels.map((level: { item_variant_id: string }) => level.item_variant_id);
    // Gives positions in `ids` instead of the ids, and leaves out goods of other tests: `[0]`
    // means that of these three only the tea has changed.
    return { ...body, changed: ids.flatMap((id, at) => (changed.includes(id) ? at : [])) };
  };
  // Taken before the sale, so that the sale is among the changes since then.
  const before = (await shop.owner.get(path)).body.cursor;
  const till = await openTill(shop);
  const line = aLine({ item_id: itemOf(ids[0]!), item_variant_id: ids[0]!, is_open_item: false });
  const { order_id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: [line] }))).body;
  const sold = await changes(before);
  expect(sold).toMatchObject({ is_partial: true, changed: expect.arrayContaining([0]) });

  // Keeps the void out of the millisecond in which the cursor was handed out. The wait after it
  // does the same for the next cursor.
  await tick();
  await shop.owner.post(`/v1/orders/${order_id}/void`, { client_event_id: crypto.randomUUID(), reason: 'x' });
  await tick();
  const voided = await changes(sold.cursor);
  expect(voided.changed).toContain(0);
  await shop.owner.patch(`/v1/items/${itemOf(ids[1]!)}`, { is_inventory_tracked: false });
  // Goods that are no longer tracked come under `gone`, by which a till with a partial list can
  // tell that they have to be dropped.
  expect(await changes(voided.cursor)).toMatchObject({ changed: [0], gone: [ids[1]] });
});

test('an owner who takes over a cashier’s tablet reads what the goods are worth', async () => {
  const beans = anItem('Biji', 'BW', { unit_cost_minor: 1_000 });
  const at = new Date().toISOString();
  bookCount(shop.db, { outlet_id: shop.outlet.id, item_variant_id: beans, counted: 5, at });
  const path = `/v1/inventory/levels?outlet_id=${shop.outlet.id}`;
  const { cursor } = (await (await openTill(shop)).get(path)).body;
  // Nothing was booked after the cashier's cursor, yet the owner has to get the beans again, now
  // with their value: 5 × 1,000 = 5,000.
  const { body } = await shop.owner.get(`${path}&changed_since=${cursor}`);
  expect(body.levels).toContainEqual(
    expect.objectContaining({ item_variant_id: beans, stock_value_minor: 5_000 }),
  );
});

/**
 * Used by tests further up, which works because these run once the whole module has been
 * evaluated.
 */
const itemOf = (size: string) => shop.db.get(itemVariants, size).item_id;
const tick = () => new Promise((resolve) => setTimeout(resolve, 2));

test('counts the days to an expiry on the outlet’s own calendar', async () => {
  const milk = anItem('Susu', 'SS');
  const batch = (batch_code: string, expiry_date: string, quantity_remaining = '4') =>
    shop.db.insert(stockBatches, {
      outlet_id: shop.outlet.id,
      item_variant_id: milk,
      received_at: '2026-01-01T00:00:00.000Z',
      batch_code,
      expiry_date,
      quantity_remaining,
      quantity_sold: '0',
    });
  batch('far', '2026-04-05');
  batch('soon', '2026-03-05');
  batch('past', '2026-03-01');
  // Nothing remains of this batch, so it appears in neither report, though its date is past.
  batch('gone', '2026-03-01', '0');
  // Already the second of March in Jakarta.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-03-01T20:00:00Z') });
  const owner = shop.ownerElsewhere();
  const rows = async (more = '') =>
    (await owner.get(`/v1/inventory/expiry-report?outlet_id=${shop.outlet.id}${more}`)).body.rows.map(
      (row: { batch_code: string; days_to_expiry: number; expired: boolean }) => [
        row.batch_code,
        row.days_to_expiry,
        row.expired,
      ],
    );
  // Counted from the second of March, the first is one day ago and the fifth three days ahead. By
  // the UTC date it would be 0 and 4.
  expect(await rows()).toEqual([
    ['past', -1, true],
    ['soon', 3, false],
  ]);
  // `far` is 34 days away, beyond the default range but within 40.
  expect(await rows('&within_days=40')).toHaveLength(3);
  vi.useRealTimers();
});
