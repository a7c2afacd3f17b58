import { expect, test } from 'vitest';
import { invalidateItemsCache } from '../api/catalog/items';
import { refreshCatalog } from '../catalog/catalogStore';
import { getCatalog } from '../catalog/useCatalog';
import { openShop } from '../session/shop.fixture';
import { startTillServer } from '../testing/startTillServer';
import type { Dish } from './page/basket';
import { readTillBook } from './readTillBook';

const server = await startTillServer();

test('a package whose only drink is no longer sold is sold out in the book, as at the till', async () => {
  const { shop } = await openShop(server);
  const add = async (name: string, kind: string) => {
    const item = { name_localized: { 'id-ID': name }, kind, unit_price_minor: 28_000 };
    return (await shop.owner.post('/v1/items', item)).body.item;
  };
  const [pack, tea] = [await add('Paket Berdua', 'bundle'), await add('Es Teh', 'menu_item')];
  const choice = { name: 'Minuman', min_pick: 1, max_pick: 1 };
  const slot = (await shop.owner.post(`/v1/items/${pack.id}/bundle-slots`, choice)).body;
  const option = { item_variant_id: tea.variants[0].id, upcharge_minor: 0 };
  await shop.owner.post(`/v1/bundle-slots/${slot.id}/options`, option);

  for (const is_sellable of [true, false]) {
    await shop.owner.patch(`/v1/items/${tea.id}`, { is_sellable });
    invalidateItemsCache();
    await refreshCatalog();
    const tile = getCatalog().products.find(({ id }) => id === pack.id);
    const dishes = (await readTillBook({ withOrder: true }))?.sections.flatMap(({ items }) => items);
    const dish = dishes?.find((each) => (each as Dish).id === pack.id);
    expect([tile?.cantFill === true, dish?.soldOut]).toEqual([!is_sellable, !is_sellable]);
  }
});
