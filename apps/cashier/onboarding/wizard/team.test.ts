/*
 * Runs a team through a failed save, its repetition and a second setup against one server,
 * checking that accounts and service records aren't doubled although the rows live in module
 * state.
 */
import { expect, test } from 'vitest';
import { users } from '../../../server/src/core/identity';
import { serviceStaff } from '../../../server/src/service/serviceStaff';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { addTeamRow, forgetTeam, saveTeam, setOwnerServes } from './team';

const server = await startTillServer();

test('whoever serves can be chosen for it, with or without a PIN, and nobody is there twice', async () => {
  const { shop } = await openShop(server, { vertical: 'service', business_type: 'barbershop' });
  addTeamRow('Bagas', null, true);
  addTeamRow('Sinta', 'cashier', true);
  addTeamRow('Wati', 'manager', false);
  setOwnerServes({ id: shop.owner.user.id, name: 'Rina' }, true);
  // Bagas has no role and needs no account, so the failure hits Sinta's. Her row keeps its id,
  // which the second save sends again as clientEventId.
  server.fail('/v1/users', { dropAnswer: true }, { times: 1 });
  await expect(saveTeam(shop.outlet.id)).rejects.toThrow();
  await saveTeam(shop.outlet.id);

  const accounts = shop.db.list(users).map(({ id, display_name }) => [display_name, id]);
  const [, sinta] = accounts.find(([name]) => name === 'Sinta')!;
  expect(accounts.filter(([name]) => ['Bagas', 'Sinta', 'Wati'].includes(name!))).toHaveLength(2);
  const staff = shop.db.list(serviceStaff);
  expect(staff.map(({ name, user_id }) => [name, user_id])).toEqual([
    ['Bagas', null],
    ['Sinta', sinta],
    ['Rina', shop.owner.user.id],
  ]);
  // Each record saved joins the list from which the next colour is picked.
  expect(new Set(staff.map(({ color }) => color)).size).toBe(3);

  // The setup is gone through again.
  forgetTeam();
  // The old ids are forgotten and this row gets new ones, so Rina is recognised by her user_id
  // among the fetched staff and isn't written again.
  setOwnerServes({ id: shop.owner.user.id, name: 'Rina' }, true);
  addTeamRow('Tono', null, true);
  await saveTeam(shop.outlet.id);
  expect(shop.db.list(serviceStaff).map(({ name }) => name)).toEqual(['Bagas', 'Sinta', 'Rina', 'Tono']);
});
