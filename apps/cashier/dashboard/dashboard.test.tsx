import { aLine, aSale, openTill } from '@meradin/server/testing/bills';
import { cleanup, fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { SessionContext } from '../session/SessionContext';
import { anAccount, cutConnection, openShop } from '../session/shop.fixture';
import { enterAsOwner } from '../session/staffSession';
import { openView } from '../shell/currentView';
import { takeReportRequest } from '../shell/reportRequest';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { DashboardView } from './DashboardView';

const server = await startTillServer();

let session: ReturnType<typeof enterAsOwner>;
beforeEach(async () => {
  const { shop } = await openShop(server);
  session = enterAsOwner(anAccount(shop));
  const till = await openTill(shop);
  const lines = [aLine({ quantity: 2 })];
  await till.post('/v1/sales', aSale(shop.outlet.id, { lines, guest_count: 3 }));
  openView('dasbor');
});

const open = () =>
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <DashboardView />
    </SessionContext>,
  );
const takings = async () => (await screen.findByTestId('dasbor-takings')).textContent;

test('an owner sees the day, and finds the report behind a figure', async () => {
  open();
  expect(await takings()).toContain('56.000');
  expect(screen.getByTestId('dasbor-guests').textContent).toContain('3');
  expect(await screen.findByText('Tidak ada yang perlu dicek sekarang')).toBeTruthy();
  fireEvent.click(screen.getByTestId('dasbor-guests'));
  expect(takeReportRequest()).toMatchObject({ id: 'salesReport' });
});

test('the last figures stay to be seen without a connection', async () => {
  open();
  await takings();
  cleanup();
  const mend = cutConnection(server);
  open();
  expect(await takings()).toContain('56.000');
  await screen.findByTestId('dasbor-offline');
  mend();
});
