import { expect, test, vi } from 'vitest';
import { addItem, itemVariants } from '../../../server/src/catalog/itemRows';
import { bookCount } from '../../../server/src/stock/ledger';
import { startTillServer } from '../../testing/startTillServer';
import { openShop } from '../outbox/shop.fixture';

const server = await startTillServer();

test('what this till has sold is gone at once, also while the sale waits for the server', async () => {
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
  const { getStockMap } = await import('./stockMap');
  const { refreshInventoryLevelsCache: refresh } = await import('./inventoryLevels');
  const left = () => [bolu, pie].map(({ item_id }) => getStockMap(shop.outletId).get(item_id)?.quantity);
  await refresh(shop.outletId);
  expect(left()).toEqual([10, 10]);

  const sale = shop.aSale();
  const lines = [{ ...sale.body.lines[0]!, ...bolu, is_open_item: false, quantity: 3 }];
  await till.enqueue({ ...sale, body: { ...sale.body, lines } });
  expect(left()).toEqual([7, 10]);
  const before = getStockMap(shop.outletId);
  await refresh(shop.outletId);
  expect(left()).toEqual([7, 10]);

  const sent = vi.spyOn(globalThis, 'fetch');
  await till.drain();
  expect(left()).toEqual([7, 10]);
  sent.mockClear();
  await refresh(shop.outletId);
  expect(left()).toEqual([7, 10]);
  // Only what has changed is read and drawn again.
  expect(String(sent.mock.lastCall?.[0])).toContain('changed_since=');
  expect(getStockMap(shop.outletId).get(pie.item_id)).toBe(before.get(pie.item_id));
});
