import { randomUUID } from 'node:crypto';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { afterAll, expect, test } from 'vitest';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

test('each row is taken or refused by itself, and a repeated batch makes nothing twice', async () => {
  const shop = await server.business();
  const about = { kind: 'good', unit_price_minor: 5_000, barcode: '8991111111111' };
  await shop.owner.post('/v1/items', { ...about, name_localized: { 'id-ID': 'Teh Botol' } });
  const rows = [
    { name_id: ' Sabun ', price_minor: 4_000, barcode: '8992222222222', unit_cost_minor: 3_000 },
    { name_id: 'Sabun lagi', price_minor: 4_000, barcode: '8992222222222' },
    { name_id: 'Teh', price_minor: 4_000, barcode: '8991111111111' },
    { name_id: 'Emas', price_minor: 2e12 },
    { name_id: 'Kopi', price_minor: 2_000, category_id: randomUUID() },
    { name_id: ' ', price_minor: 2_000 },
    { name_id: 'Gula', price_minor: 14_000 },
  ].map((row, at) => ({ ...row, line_number: at + 1 }));
  const batch_id = randomUUID();
  const send = (sender = shop.owner, more = {}) =>
    sender.post('/v1/items/import', { batch_id, client_event_id: batch_id, rows, ...more });
  const first = await send();
  expect(
    first.body.results.map(({ status, codes }: { status: string; codes?: string[] }) => codes?.[0] ?? status),
  ).toEqual([
    ...['ok', 'barcode_duplicate_in_file', 'barcode_conflict', 'price_too_large', 'category_not_found'],
    ...['row_invalid', 'ok'],
  ]);
  expect((await send()).body).toEqual(first.body);
  const names = async () =>
    (await shop.owner.get('/v1/items')).body.items.map((item: CatalogItem) => item.name_localized['id-ID']);
  expect(await names()).toEqual(['Teh Botol', 'Sabun', 'Gula']);

  const many = { client_event_id: randomUUID(), rows: Array.from({ length: 501 }, () => rows[0]) };
  expect((await send(shop.owner, many)).body.error).toBe('too_many_rows');
});
