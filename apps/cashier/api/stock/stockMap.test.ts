/*
 * Runs a till against a real server to check that each sold piece is taken off the shown stock
 * exactly once. A sale can be known from the till's queue, from its acknowledgement or from the
 * server's own figures, and the tests put these in different orders. Each one starts with ten
 * pieces of two cakes and a sale of three Bolu, so 7 is right, 10 means a forgotten sale and 4 one
 * counted twice.
 */
import { expect, test, vi } from 'vitest';
import { addItem, itemVariants } from '../../../server/src/catalog/itemRows';
import { bookCount } from '../../../server/src/stock/ledger';
import { startTillServer } from '../../testing/startTillServer';
import { openShop } from '../outbox/shop.fixture';

const server = await startTillServer();

/** Ten of each cake, and a till that knows. */
async function openCakeShop() {
  const shop = await openShop(server);
  const cake = (name: string) => {
    const about = {
      name_localized: { 'id-ID': name },
      kind: 'good',
      unit_price_minor: 10_000,
      is_sellable: true,
    };
    const { id: item_id } = addItem(shop.db, { ...about, is_inventory_tracked: true });
    const { id } = shop.db.insert(itemVariants, { item_id, unit_price_minor: 10_000 });
    // Dated two hours back, so that the count lies before any sale of the test.
    bookCount(shop.db, {
      outlet_id: shop.outletId,
      item_variant_id: id,
      counted: 10,
      at: new Date(Date.now() - 7_200_000).toISOString(),
    });
    return { item_id, item_variant_id: id };
  };
  const [bolu, pie] = [cake('Bolu'), cake('Pie')];
  const till = await shop.startTill();
  const stock = await import('./stockMap');
  const { refreshInventoryLevelsCache } = await import('./inventoryLevels');
  const read = () => refreshInventoryLevelsCache(shop.outletId);
  await read();
  const total = { subtotal: 30_000, grand_total: 30_000, payment: { method: 'cash', amount: 30_000 } };
  const sale = shop.aSale(total);
  const line = { is_open_item: false, quantity: 3, line_subtotal: 30_000, line_total: 30_000 };
  // Later spreads win: the fixture's first line keeps its other fields but becomes three Bolu at
  // 10,000 each.
  const lines = [{ ...sale.body.lines[0]!, ...bolu, ...line }];
  return {
    shop,
    till,
    stock,
    read,
    bolu,
    pie,
    sale: { ...sale, body: { ...sale.body, lines } },
    left: () => [bolu, pie].map(({ item_id }) => stock.getStockMap(shop.outletId).get(item_id)?.quantity),
  };
}

test('what this till has sold is gone at once, also while the sale waits for the server', async () => {
  const { shop, till, stock, read, pie, sale, left } = await openCakeShop();
  expect(left()).toEqual([10, 10]);
  await till.enqueue(sale);
  expect(left()).toEqual([7, 10]);
  // Taken after the sale was queued, to compare the Pie entry by identity at the end.
  const before = stock.getStockMap(shop.outletId);
  await read();
  expect(left()).toEqual([7, 10]);

  const sent = vi.spyOn(globalThis, 'fetch');
  await till.drain();
  // The sale has left the queue, but the known levels still say 10. The take remembered at the
  // acknowledgement keeps the tile at 7.
  expect(left()).toEqual([7, 10]);
  sent.mockClear();
  await read();
  expect(left()).toEqual([7, 10]);
  // Only what has changed is read and drawn again.
  expect(String(sent.mock.lastCall?.[0])).toContain('changed_since=');
  expect(stock.getStockMap(shop.outletId).get(pie.item_id)).toBe(before.get(pie.item_id));
});

// "book" without "hear" is the hard case: the server already counts the sale while the till still
// has it waiting. A read in between brings 7, and only the writes named in that answer keep the
// till from taking off three more.
test.each([
  [['book', 'read', 'hear', 'read']],
  [['book', 'hear', 'read']],
  [['read', 'book', 'read', 'read', 'hear']],
] as const)('a sale leaves the shelf once, in whatever order the answers come: %j', async (steps) => {
  const { shop, till, stock, read, bolu, sale } = await openCakeShop();
  await till.enqueue(sale);
  // A tile is drawn anew only when it is told to be.
  const drawn: unknown[] = [];
  const look = () => drawn.push(stock.getStockMap(shop.outletId).get(bolu.item_id)?.quantity);
  stock.subscribeStockMap(look);
  const does = {
    /** The server has it, and its answer is on the way. */
    book: () => till.apiSend('POST', '/v1/sales', sale.body),
    hear: till.drain,
    read,
  };
  for (const step of steps) {
    await does[step]();
    look();
    drawn.push((await stock.fetchItemStock(shop.outletId, bolu.item_id))?.quantity);
  }
  // A set of everything drawn, so even a single 4 or 10 along the way fails the test.
  expect(new Set(drawn)).toEqual(new Set([7]));
});

test.each([
  ['what is ordered ahead stays on the shelf', 'preorder', 10],
  ['what is left here for work doesn’t', 'dropoff', 7],
] as const)('%s, before and after the server hears of it', async (_, kind, left) => {
  const { shop, till, stock, read, bolu, sale } = await openCakeShop();
  const order = shop.aBill();
  order.body.lines = sale.body.lines;
  order.body.titipan = {
    kind,
    device_id: shop.deviceId,
    nota_letter: 'A',
    nota_seq: 1,
    bags: 1,
    pay_timing: 'pickup',
    customer_name: 'Bu Rina',
    ready_at: new Date(Date.now() + 7 * 86_400_000).toISOString(),
  };
  // Takes open bills off on top of the till's own takes, so a bill that counted in both would show
  // 4.
  const free = () =>
    stock.freeStock(bolu.item_id, stock.getStockMap(shop.outletId).get(bolu.item_id))?.quantity;
  await till.enqueue(order);
  expect(free()).toBe(left);
  await till.drain();
  // The empty queue proves that the server has the order, so the figure no longer rests on a
  // waiting entry.
  expect([till.getLists().queue, free()]).toEqual([[], left]);
  await read();
  expect(free()).toBe(left);
});

test('a tile is right again after the next read where the server names no writes', async () => {
  const { shop, till, stock, read, bolu, sale } = await openCakeShop();
  // Kept from before the spy, which would otherwise call itself. An empty body is passed on as
  // null, because a Response with a status like 204 accepts no other.
  const ask = globalThis.fetch;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (...about) => {
    const answer = await ask(...about);
    const text = (await answer.text()).replace(/"taken_writes":\[.*?\]/, '"taken_writes":[]');
    return new Response(text || null, answer);
  });
  await till.enqueue(sale);
  let drawn: unknown;
  stock.subscribeStockMap(() => {
    drawn = stock.getStockMap(shop.outletId).get(bolu.item_id)?.quantity;
  });
  // With no writes named, the first read makes the tile 4 for a while: the server's 7 less the
  // three still waiting. Only a read that begins after the acknowledgement drops the take.
  await till.apiSend('POST', '/v1/sales', sale.body);
  await read();
  await till.drain();
  await read();
  // Set only by the listener. It must therefore be called after the last read too, even though the
  // server's level is 7 both times.
  expect(drawn).toBe(7);
});
