/*
 * Follows a café with a bill through its change into a service: first the check by GET, then the
 * change by POST with the version that the check returned. `aCafeThatHasSold` prepares the shop,
 * and the status of its bill decides whether the change is allowed.
 */
import { afterAll, expect, test } from 'vitest';
import { orders } from '../bills/rows.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

async function aCafeThatHasSold(status = 'closed') {
  const shop = await server.business({ outlet: { business_type: 'coffee_shop', pb1_rate: '10.00' } });
  // One item of each kind that matters here: the dish has to become a service, while the good has
  // to stay a good.
  for (const [name, kind] of [
    ['Potong rambut', 'menu_item'],
    ['Pomade', 'good'],
  ]) {
    await shop.owner.post('/v1/items', { kind, name_localized: { 'id-ID': name }, unit_price_minor: 50_000 });
  }
  const opened_at = new Date().toISOString();
  const bill = shop.db.insert(orders, { outlet_id: shop.outlet.id, status, opened_at } as never);
  return { ...shop, bill, path: `/v1/outlets/${shop.outlet.id}/service-upgrade` };
}

test('a café that has sold becomes a service once: its dishes go on as services, at the same price', async () => {
  const { owner, path, db, bill } = await aCafeThatHasSold();
  const { body: first } = await owner.get(path);
  // A coffee shop's own type doesn't fit a service and the query names no other, so there is no
  // type to offer. It isn't eligible even though nothing blocks it.
  expect(first).toMatchObject({ already_service: false, eligible: false, business_type: null, blockers: [] });
  const { body: check } = await owner.get(`${path}?business_type=barbershop`);
  expect(check).toMatchObject({ eligible: true, business_type: 'barbershop', services: 1, archived: 0 });

  const { expected_version } = check;
  const become = (business_type: string, version = expected_version) =>
    owner.post(path, { business_type, expected_version: version });
  expect((await become('bakery')).body.error).toBe('vertical_mismatch');
  expect((await become('barbershop', 'older')).body.error).toBe('service_upgrade_stale');
  expect((await become('barbershop')).body).toMatchObject({
    services: 1,
    outlet: { vertical: 'service', business_type: 'barbershop', pb1_rate: '10.00', tax_confirmed_at: null },
  });
  const { items } = (await owner.get('/v1/items')).body;
  expect(
    items.map((item: { kind: string; unit_price_minor: number }) => [item.kind, item.unit_price_minor]),
  ).toEqual([
    ['service', 50_000],
    ['good', 50_000],
  ]);
  expect(db.get(orders, bill.id).status).toBe('closed');
  // This sends the same version as before, which no longer fits. An outlet that is a service
  // already answers with 0 changes and not with a refusal, so repeating the request does no harm.
  expect((await become('barbershop')).body.services).toBe(0);
  expect((await owner.get(path)).body.already_service).toBe(true);
});

test('an open bill comes first, and only whoever may change the kind of business does it', async () => {
  const { owner, path, ...shop } = await aCafeThatHasSold('open');
  const { body } = await owner.get(`${path}?business_type=barbershop`);
  // The bill is the only thing owed, hence a count of 1.
  expect(body).toMatchObject({ eligible: false, blockers: [{ code: 'still_owed', count: 1 }] });
  const { expected_version } = body;
  const change = { business_type: 'barbershop', expected_version };
  expect((await owner.post(path, change)).body.error).toBe('service_upgrade_blocked');
  const cashier = await shop.staff('cashier');
  expect((await cashier.post(path, change)).status).toBe(403);
});
