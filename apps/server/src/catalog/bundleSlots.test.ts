import { afterAll, beforeEach, expect, test } from 'vitest';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { items, itemVariants } from './itemRows.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let bundleId: string;
beforeEach(async () => {
  shop = await server.business();
  bundleId = addItem('bundle', 'Paket Pagi').item.id;
});

function addItem(kind: string, name: string) {
  const named = { name_localized: { 'id-ID': name }, kind, unit_price_minor: 1, is_sellable: true };
  const item = shop.db.insert(items, named);
  return { item, size: shop.db.insert(itemVariants, { item_id: item.id, unit_price_minor: 1 }) };
}

const rule = { name: 'Minuman', min_pick: 1, max_pick: 1 };
const addSlot = (body: object = rule, itemId = bundleId) =>
  shop.owner.post(`/v1/items/${itemId}/bundle-slots`, body);

test('every till gets what comes with a package, as it is changed', async () => {
  const [tea, coffee] = [addItem('menu_item', 'Teh'), addItem('menu_item', 'Kopi')];
  const { cursor } = (await shop.owner.get('/v1/items')).body;
  let since = cursor;
  const news = async () => {
    const { body } = await shop.owner.get(`/v1/items?changed_since=${encodeURIComponent(since)}`);
    since = body.cursor;
    return body.items.find(({ id }: { id: string }) => id === bundleId)?.bundle_slots;
  };
  const { id } = (await addSlot()).body;
  expect(await news()).toMatchObject([{ id, ...rule, options: [] }]);

  const options = `/v1/bundle-slots/${id}/options`;
  const add = async (item_variant_id: string, upcharge_minor = 0) =>
    (await shop.owner.post(options, { item_variant_id, upcharge_minor })).body.id;
  const first = await add(tea.size.id);
  const second = await add(coffee.size.id, 2_000);
  expect(await add(tea.size.id, 9_000)).toBe(first);
  expect(await news()).toMatchObject([
    { options: [{ id: first, item_id: tea.item.id, upcharge_minor: 0 }, { upcharge_minor: 2_000 }] },
  ]);

  await shop.owner.patch(`/v1/bundle-slots/${id}`, { max_pick: 2 });
  await shop.owner.patch(`/v1/bundle-slot-options/${second}`, { upcharge_minor: 3_000 });
  await shop.owner.delete(`/v1/bundle-slot-options/${first}`);
  expect(await news()).toMatchObject([{ max_pick: 2, options: [{ id: second, upcharge_minor: 3_000 }] }]);

  shop.db.insert(itemVariants, { item_id: coffee.item.id, unit_price_minor: 1 });
  await shop.owner.post(`/v1/variants/${coffee.size.id}/archive`, {});
  const { bundle_slots } = (await shop.owner.get(`/v1/items/${bundleId}/bundle-slots`)).body;
  expect(bundle_slots).toMatchObject([{ id, options: [] }]);
  await shop.owner.delete(`/v1/bundle-slots/${id}`);
  expect(await news()).toBeUndefined();
});

test('takes no contents that nobody could choose', async () => {
  for (const wrong of [{ min_pick: 3 }, { min_pick: 0, max_pick: 0 }, { name: '  ' }]) {
    expect((await addSlot({ ...rule, ...wrong })).body).toMatchObject({ error: 'slot_invalid' });
  }
  const tea = addItem('menu_item', 'Teh');
  expect((await addSlot(rule, tea.item.id)).body).toMatchObject({ error: 'not_a_bundle' });

  const { id } = (await addSlot()).body;
  const add = (kind: string, upcharge_minor = 0) =>
    shop.owner.post(`/v1/bundle-slots/${id}/options`, {
      item_variant_id: addItem(kind, kind).size.id,
      upcharge_minor,
    });
  for (const kind of ['bundle', 'weight', 'member']) {
    expect((await add(kind)).body).toMatchObject({ error: 'option_not_allowed' });
  }
  expect((await add('good', -50_000)).status).toBe(400);
  expect((await shop.owner.patch(`/v1/bundle-slots/${id}`, { max_pick: 0 })).status).toBe(422);
});
