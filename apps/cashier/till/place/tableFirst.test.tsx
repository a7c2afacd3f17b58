import { expect, test, vi } from 'vitest';
import { peekCachedOutlets, saveCachedOutlets } from '../../api/outlet/outlets';
import { peekRawPref, setStrPref } from '../../api/outlet/settingsPrefs';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { tableFirstCarryOver, useTableFirstCarryOver } from './tableFirstCarryOver';

const server = await startTillServer();

const cafe = { vertical: 'fnb', table_first: false } as const;
test.each([
  ['nothing stored', { legacy: null }, 'none'],
  ['switched off', { legacy: '0' }, 'forget'],
  ['an outlet that is not known yet', { outlet: undefined }, 'wait'],
  ['a shop', { outlet: { ...cafe, vertical: 'retail' as const } }, 'forget'],
  ['an outlet that does it already', { outlet: { ...cafe, table_first: true } }, 'forget'],
  ['a cashier', { canManage: false }, 'wait'],
  ['no connection', { online: false }, 'wait'],
  ['a manager', {}, 'enable'],
])('the old setting meets %s', (_, about, step) => {
  const now = { legacy: '1', outlet: cafe, canManage: true, online: true, ...about };
  expect(tableFirstCarryOver(now)).toBe(step);
});

const CarryOver = () => {
  useTableFirstCarryOver();
  return null;
};

test('a till that asked for the table first goes on doing so, now with the whole outlet', async () => {
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([{ ...shop.outlet, table_first: false }]);
  const { user } = await shop.staff('manager', { display_name: 'Maya' });
  await signInWith({ ...person, id: user.id, userId: user.id, name: 'Maya' }, '1234');
  setStrPref('ordering.tableFirst', '1');
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  renderInTill(
    <SessionContext value={session}>
      <CarryOver />
    </SessionContext>,
  );
  await vi.waitFor(() => expect(peekRawPref('ordering.tableFirst')).toBeNull());
  expect(peekCachedOutlets()?.[0]?.table_first).toBe(true);
  const { body } = await shop.owner.get('/v1/outlets');
  expect(body.outlets[0].table_first).toBe(true);
});
