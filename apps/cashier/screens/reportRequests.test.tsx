import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { stockDays } from '../reports/stock/stockLosses';
import { SessionContext } from '../session/SessionContext';
import { anAccount, openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { enterAsOwner } from '../session/staffSession';
import type { StaffPinSession } from '../session/types';
import { getView, openView } from '../shell/currentView';
import { requestReport } from '../shell/reportRequest';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { reportPanes } from './reportPanes';
import { useReportRequests } from './useReportPanes';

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
  expect(getView()).toBe('kasir');
  unmount();

  show(enterAsOwner(anAccount(shop)) as StaffPinSession);
  const period = { preset: 'custom', from: '2026-11-01', to: '2026-11-30' } as const;
  act(() => requestReport({ id: 'stockMovement', period }));
  expect(getView()).toBe('laporan-stockMovement');
  expect(renderHook(() => stockDays.useChosen('2026-12-24')).result.current).toEqual(period);
  act(() => requestReport({ id: 'zreports' }));
  expect(getView()).toBe('riwayatShift');
});

test('each report has a screen', () => {
  for (const { load } of reportPanes) expect(load()).toBeTypeOf('function');
});
