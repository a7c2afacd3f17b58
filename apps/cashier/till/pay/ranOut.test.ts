import { expect, test } from 'vitest';
import { outlets } from '../../../server/src/outlet/outlets';
import { stockLevels } from '../../../server/src/stock/ledger';
import { invalidateItemsCache } from '../../api/catalog/items';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { refreshInventoryLevelsCache } from '../../api/stock/inventoryLevels';
import { getCart, swapCart } from '../../cart/cartStore';
import { refreshCatalog } from '../../catalog/catalogStore';
import type { CartLine } from '../../order/cartLine';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { closeSheet, getOpenSheet } from '../sheets';
import { askBeforePay, askBeforeSending } from './beforePay';

const server = await startTillServer();

test('the cashier hears that what guests are about to pay has gone to others, and may know better', async () => {
  const { shop } = await openShop(server);
  const { db, owner } = shop;
  const outlet = db.update(outlets, shop.outlet.id, { modules: [] });
  await saveCachedOutlets([outlet]);
  const cake = { name_localized: { 'id-ID': 'Kue' }, kind: 'menu_item', unit_price_minor: 20_000 };
  const { item } = (await owner.post('/v1/items', { ...cake, is_inventory_tracked: true })).body;
  const [{ id: item_variant_id }] = item.variants;
  const level = { outlet_id: outlet.id, item_variant_id, last_movement_at: null };
  const { id: shelf } = db.insert(stockLevels, { ...level, quantity: '1' });
  const line = {
    id: '1',
    itemId: item.id,
    itemVariantId: item_variant_id,
    name: 'Kue',
    price: 20_000,
    qty: 1,
  };
  const isAsked = async (kitchenState: CartLine['kitchenState'], left: string) => {
    db.update(stockLevels, shelf, { quantity: left });
    invalidateItemsCache();
    await refreshCatalog();
    await refreshInventoryLevelsCache(outlet.id);
    swapCart({ order: [{ ...line, kitchenState }], baseline: 1, orderId: 'Q-1' });
    return askBeforePay(getCart(), () => {});
  };
  expect([await isAsked('held', '1'), await isAsked('preparing', '0')]).toEqual([false, false]);
  expect(await isAsked('held', '0')).toBe(true);
  const sheet = getOpenSheet();
  expect(sheet).toMatchObject({ kind: 'ranOut', names: 'Kue' });
  closeSheet();
  if (sheet?.kind === 'ranOut') sheet.goOn();
  expect(askBeforePay(getCart(), () => {})).toBe(false);

  // Typed already when the kitchen says that there is none left today.
  swapCart({ order: [line] });
  expect(askBeforeSending(getCart(), () => {})).toBe(false);
  await owner.post(`/v1/items/${item.id}/temp-out`, { outlet_id: outlet.id });
  invalidateItemsCache();
  await refreshCatalog();
  expect(askBeforeSending(getCart(), () => {})).toBe(true);
});
