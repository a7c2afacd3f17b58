/*
 * Checks that reports are opened for and offered to those who may see them, and that each one can
 * be loaded. The first two tests work with a shop on the test server, sign people in by PIN or as
 * owner, and read the outcome from the current view or the list of offered reports. The till knows
 * outlets and staff through caches, so the tests read these again after changing the database.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { users } from '../../server/src/core/identity';
import { outlets } from '../../server/src/outlet/outlets';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { listStaff } from '../api/team/staff';
import { stockDays } from '../reports/stock/stockLosses';
import { SessionContext } from '../session/SessionContext';
import { anAccount, openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { enterAsOwner, lockStaff } from '../session/staffSession';
import type { StaffPinSession } from '../session/types';
import { getView, openView } from '../shell/currentView';
import { requestReport } from '../shell/reportRequest';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { reportPanes } from './reportPanes';
import { useReportPanes, useReportRequests } from './useReportPanes';

const server = await startTillServer();

function Till() {
  useReportRequests();
  return null;
}

test('a list leads to the report behind it, for the same days, whoever may see that', async () => {
  const { shop, person } = await openShop(server);
  const cashier = (await signInWith(person, '1234')) as StaffPinSession;
  const show = (session: StaffPinSession) =>
    renderInTill(
      <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
        <Till />
      </SessionContext>,
    );
  openView('kasir');
  // Before the till was there.
  requestReport({ id: 'zreports' });
  const { unmount } = show(cashier);
  // The request that was waiting when the till appeared doesn't move a cashier.
  expect(getView()).toBe('kasir');
  unmount();

  show(enterAsOwner(anAccount(shop)) as StaffPinSession);
  const period = { preset: 'custom', from: '2026-11-01', to: '2026-11-30' } as const;
  act(() => requestReport({ id: 'stockMovement', period }));
  expect(getView()).toBe('laporan-stockMovement');
  // The day passed in lies outside November, so the answer can only be the period that the request
  // chose.
  expect(renderHook(() => stockDays.useChosen('2026-12-24')).result.current).toEqual(period);
  act(() => requestReport({ id: 'zreports' }));
  expect(getView()).toBe('riwayatShift');
});

test('what is told of the whole business is offered to those who work at all of its outlets', async () => {
  const { shop, person } = await openShop(server);
  // Copied without the id, so that the second outlet gets its own.
  const { id: _, ...same } = shop.outlet;
  const next = shop.db.insert(outlets, { ...same, name: 'Depok' });
  const { user } = await shop.staff('manager', { outlet_ids: [shop.outlet.id] });
  await refreshOutletsCache();
  const session = (await signInWith({ ...person, id: user.id, userId: user.id }, '1234')) as StaffPinSession;
  await listStaff({ revalidate: true });
  const { result } = renderHook(() => useReportPanes().map(({ id }) => id), {
    wrapper: ({ children }) => (
      <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>{children}</SessionContext>
    ),
  });
  // This manager does see a report of the books, so the three that are missing next are not
  // missing for want of any report at all.
  expect(result.current).toContain('pl');
  const ofBusiness = ['cashFlow', 'balanceSheet', 'trialBalance'] as const;
  // A function, as result.current is replaced on each render.
  const offered = () => ofBusiness.filter((id) => result.current.includes(id));
  expect(offered()).toEqual([]);
  shop.db.update(users, user.id, { outlet_ids: [shop.outlet.id, next.id] });
  await act(() => listStaff({ revalidate: true }));
  expect(offered()).toEqual(ofBusiness);
  await lockStaff();
});

test('each report has a screen', () => {
  // A wrong path throws here, and a wrong export name gives undefined, which is no function.
  for (const { load } of reportPanes) expect(load()).toBeTypeOf('function');
});
