import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { stockBatches, stockLevels } from './inventory.ts';

let server: TestServer;
let shop: TestBusiness;
beforeAll(async () => {
  server = await startTestServer();
  shop = await server.business();
});
afterAll(() => server.close());

function anItem(name: string, sku: string) {
  const item = { kind: 'item', unit_price_minor: 20_000, is_sellable: true };
  const { id } = shop.db.insert(items, { ...item, name_localized: { 'en-US': 'x', 'id-ID': name } });
  return shop.db.insert(itemVariants, { item_id: id, sku, unit_price_minor: 20_000 }).id;
}

test('lists every size, and takes what was never counted for unknown', async () => {
  const [beans, cups] = [anItem('Biji kopi', 'BJ'), anItem('Gelas', 'GL')];
  const at = { outlet_id: shop.outlet.id };
  shop.db.insert(stockLevels, { ...at, item_variant_id: beans, quantity: '2.5', reorder_threshold: 1 });
  shop.db.insert(stockLevels, { outlet_id: crypto.randomUUID(), item_variant_id: cups, quantity: '9' });
  const { body } = await shop.owner.get(`/v1/inventory/levels?outlet_id=${shop.outlet.id}&reserved=split`);
  expect(body.levels).toMatchObject([
    { item_variant_id: beans, item_name: 'Biji kopi', sku: 'BJ', quantity: '2.5', never_counted: false },
    { item_variant_id: cups, quantity: '0', never_counted: true, held_in_open_bills: null },
  ]);
});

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
    });
  batch('far', '2026-04-05');
  batch('soon', '2026-03-05');
  batch('past', '2026-03-01');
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
  expect(await rows()).toEqual([
    ['past', -1, true],
    ['soon', 3, false],
  ]);
  expect(await rows('&within_days=40')).toHaveLength(3);
  vi.useRealTimers();
});
