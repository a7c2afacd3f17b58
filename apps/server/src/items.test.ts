/*
 * Puts the sample menu straight into a shop's database and reads it back over HTTP, so the item
 * list and the picture behind it are checked the way a client gets them.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { addMenu } from './sample/menu.ts';
import { startTestServer, type TestBusiness } from './testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
beforeAll(async () => {
  shop = await server.business();
  addMenu({ db: shop.db, outlet: shop.outlet, owner: shop.owner.user, now: new Date() });
});

test('gives the whole menu, with pictures that a page can show', async () => {
  const { items } = (await shop.owner.get('/v1/items')).body;
  const latte = items.find((item: { name_localized: object }) =>
    Object.values(item.name_localized).includes('Kafe Latte'),
  );
  expect(latte).toMatchObject({ variant_count: 2, tax_inclusive: false, apply_pb1: true });
  // Fetched as it stands and without a bearer, so `image_url` must already be a full address here.
  const picture = await fetch(latte.image_url);
  expect(picture.headers.get('content-type')).toBe('image/webp');
  expect(picture.headers.get('cache-control')).toContain('immutable');
});
