import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { resource } from '../core/resource.ts';
import { resources } from '../resources.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { itemModifierGroups, items, modifierGroups } from './itemRows.ts';

const heard: unknown[] = [];
const listening = resource('listening', (route) => {
  route.get('/v1/listen', { who: { everybody: 'A test.' } }, ({ events }) => {
    events.subscribe(({ outletId, event }) => heard.push([outletId, 'kind' in event && event.kind]));
  });
});

let server: TestServer;
let shop: TestBusiness;
let itemIds: string[];
beforeAll(async () => {
  server = await startTestServer({ resources: [...resources, listening] });
  shop = await server.business();
  const item = { name_localized: {}, kind: 'menu_item', unit_price_minor: 1, is_sellable: true };
  itemIds = [shop.db.insert(items, item).id, shop.db.insert(items, item).id];
});
afterAll(() => server.close());

test('every till hears once of each change of the menu, and of none that was refused', async () => {
  const [item_id] = itemIds;
  const name_localized = { 'id-ID': 'Gula' };
  const group = { name_localized, is_required: false, selection_min: 0, selection_max: 1, display_order: 1 };
  const { id: group_id } = shop.db.insert(modifierGroups, group);
  for (const item_id of itemIds) shop.db.insert(itemModifierGroups, { item_id, group_id });
  const bundle = shop.db.insert(items, {
    name_localized,
    kind: 'bundle',
    unit_price_minor: 1,
    is_sellable: true,
  });
  await shop.owner.get('/v1/listen');

  const writes = [
    ['POST', '/v1/categories', { name_localized }],
    ['PATCH', `/v1/modifier-groups/${group_id}`, { is_required: true }],
    ['POST', `/v1/items/${bundle.id}/bundle-slots`, { name: 'Minuman', min_pick: 1, max_pick: 1 }],
    ['PATCH', `/v1/items/${item_id}`, { unit_price_minor: 2 }],
  ] as const;
  for (const [method, path, body] of writes) {
    heard.length = 0;
    const { status } = await shop.owner.send(method, path, body);
    expect([path, status < 300, heard]).toEqual([path, true, [[null, 'catalog_changed']]]);
  }
  heard.length = 0;
  expect([(await shop.owner.delete(`/v1/items/${item_id}`)).status, heard]).toEqual([422, []]);
});

test('a queue sets up the menu and the staff only for those who may', async () => {
  const [waiter, manager] = [await shop.staff('waiter'), await shop.staff('manager')];
  const { id } = shop.db.insert(serviceStaff, {
    outlet_id: shop.outlet.id,
    name: 'Budi',
    color: 'teal',
    serves: true,
    regular_days_off: [],
    days: [],
    client_updated_at: new Date().toISOString(),
  });
  for (const path of [`/v1/items/${itemIds[0]}/temp-out`, `/v1/service-staff/${id}/archive`]) {
    const deliver = async (headers = {}) =>
      (await waiter.outbox.post(path, { client_event_id: randomUUID() }, headers)).status < 300;
    expect([path, await deliver()]).toEqual([path, false]);
    // Anybody can name a manager.
    expect([path, await deliver({ 'X-Queued-By': manager.user.id })]).toEqual([path, false]);
    expect([path, await deliver({ 'X-Queued-By': manager.token })]).toEqual([path, true]);
  }
});
