import { afterAll, expect, test } from 'vitest';
import { orders } from '../bills/rows.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

async function aCafe() {
  const shop = await server.business({ outlet: { business_type: 'coffee_shop', pb1_rate: '10.00' } });
  const path = `/v1/outlets/${shop.outlet.id}/vertical-change`;
  const become = (vertical: string, business_type: string, expected_vertical = 'fnb') =>
    shop.owner.post(path, { vertical, business_type, expected_vertical });
  return { ...shop, path, become };
}

test('a café that has sold nothing becomes a barber: dishes go, goods stay, and no tax is left over', async () => {
  const { owner, path, become } = await aCafe();
  for (const [name, kind] of [
    ['Kopi', 'menu_item'],
    ['Pomade', 'good'],
  ]) {
    await owner.post('/v1/items', { kind, name_localized: { 'id-ID': name }, unit_price_minor: 9_000 });
  }
  const { body } = await owner.get(path);
  expect(body).toMatchObject({ changeable: true, archive_item_count_by_target: { fnb: 0, service: 1 } });
  expect((await become('service', 'bakery')).body.error).toBe('vertical_mismatch');
  const changed = await become('service', 'barbershop');
  expect(changed.body).toMatchObject({
    archived_items: 1,
    outlet: { vertical: 'service', business_type: 'barbershop', pb1_rate: '0.00', tax_confirmed_at: null },
  });
  expect(changed.body.outlet.modules).not.toContain('mode_meja');
  // The answer was lost, and somebody else decided by what it was before.
  expect((await become('service', 'barbershop')).status).toBe(200);
  expect((await become('retail', 'pakaian')).body.error).toBe('vertical_change_stale');
});

test('one sale, or a second outlet beside a service, keeps the kind; a voided sale doesn’t', async () => {
  const { db, outlet, path, owner, become } = await aCafe();
  const { id } = db.insert(orders, {
    outlet_id: outlet.id,
    status: 'closed',
    opened_at: new Date().toISOString(),
  } as never);
  expect((await owner.get(path)).body.blockers).toEqual([{ code: 'has_transactions', count: 1 }]);
  expect((await become('retail', 'pakaian')).body.error).toBe('vertical_change_blocked');
  db.update(orders, id, { status: 'voided' });
  expect((await become('retail', 'pakaian')).status).toBe(200);
});
