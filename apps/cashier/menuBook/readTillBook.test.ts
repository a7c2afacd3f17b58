import { expect, test } from 'vitest';
import { itemVariants } from '../../server/src/catalog/itemRows';
import { guestDishes } from '../../server/src/guests/guestMenu';
import { invalidateItemsCache } from '../api/catalog/items';
import { refreshCatalog } from '../catalog/catalogStore';
import { getCatalog } from '../catalog/useCatalog';
import { openShop } from '../session/shop.fixture';
import { startTillServer } from '../testing/startTillServer';
import type { Dish } from './page/basket';
import { readTillBook } from './readTillBook';

const server = await startTillServer();

test('a package whose only drink is gone is sold out for guests, in the book and on their phones, as at the till', async () => {
  const { shop } = await openShop(server);
  const { db, outlet } = shop;
  const add = async (name: string, kind: string) => {
    const item = { name_localized: { 'id-ID': name }, kind, unit_price_minor: 28_000 };
    return (await shop.owner.post('/v1/items', item)).body.item;
  };
  const [pack, tea] = [await add('Paket Berdua', 'bundle'), await add('Es Teh', 'menu_item')];
  const large = db.insert(itemVariants, { item_id: tea.id, unit_price_minor: 30_000 });
  const choice = { name: 'Minuman', min_pick: 1, max_pick: 1 };
  const slot = (await shop.owner.post(`/v1/items/${pack.id}/bundle-slots`, choice)).body;
  const option = { item_variant_id: large.id, upcharge_minor: 0 };
  await shop.owner.post(`/v1/bundle-slots/${slot.id}/options`, option);

  const isOut = async () => {
    invalidateItemsCache();
    await refreshCatalog();
    const tile = getCatalog().products.find(({ id }) => id === pack.id);
    const dishes = (await readTillBook({ withOrder: true }))?.sections.flatMap(({ items }) => items);
    const inBook = dishes?.find((each) => (each as Dish).id === pack.id);
    const onPhones = guestDishes(db, outlet, new Date()).find(({ item }) => item.id === pack.id);
    return [tile?.cantFill === true, inBook?.soldOut, onPhones?.isOut];
  };
  const [yes, no] = [
    [true, true, true],
    [false, false, false],
  ];
  expect(await isOut()).toEqual(no);
  await shop.owner.patch(`/v1/items/${tea.id}`, { is_sellable: false });
  expect(await isOut()).toEqual(yes);
  await shop.owner.patch(`/v1/items/${tea.id}`, { is_sellable: true });
  expect(await isOut()).toEqual(no);
  // The tea is still sold, but not in this size.
  await shop.owner.post(`/v1/variants/${large.id}/archive`);
  expect(await isOut()).toEqual(yes);
});
