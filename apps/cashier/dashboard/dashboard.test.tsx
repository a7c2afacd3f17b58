/*
 * Runs the whole dashboard against a test server, from the sale at the till to what the owner
 * reads and taps. Each test gets a new shop with one sale of 56.000 for three guests, while the
 * server is shared by them all. Taps that lead elsewhere are checked by what they leave behind for
 * the next view.
 */
import { aLine, aSale, openTill } from '@meradin/server/testing/bills';
import { cleanup, fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { outlets } from '../../server/src/outlet/outlets';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { chosenShift } from '../reports/shifts/openZHistory';
import { SessionContext } from '../session/SessionContext';
import { anAccount, cutConnection, openShop } from '../session/shop.fixture';
import { enterAsOwner } from '../session/staffSession';
import { getView, openView } from '../shell/currentView';
import { takeReportRequest } from '../shell/reportRequest';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { DashboardView } from './DashboardView';

const server = await startTillServer();

let session: ReturnType<typeof enterAsOwner>;
let till: Awaited<ReturnType<typeof openTill>>;
let shop: Awaited<ReturnType<typeof openShop>>['shop'];
beforeEach(async () => {
  ({ shop } = await openShop(server));
  session = enterAsOwner(anAccount(shop));
  till = await openTill(shop);
  // Two of this line come to the 56.000 that the tests look for, so one is 28.000.
  const lines = [aLine({ quantity: 2 })];
  await till.post('/v1/sales', aSale(shop.outlet.id, { lines, guest_count: 3 }));
  openView('dasbor');
});

/** Counts the drawer, which has 56.000 in it. */
const shortBy = (amount: number) =>
  till.post(`/v1/shifts/${till.shiftId}/close`, {
    client_event_id: crypto.randomUUID(),
    counted_cash: 56_000 - amount,
    closed_by_user_id: till.user.id,
  });

const open = () =>
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <DashboardView />
    </SessionContext>,
  );
/**
 * Waits for the card to be there, so the tests use it also to know that the page has its figures.
 */
const takings = async () => (await screen.findByTestId('dasbor-takings')).textContent;

test('an owner sees the day, and finds the report behind a figure', async () => {
  open();
  expect(await takings()).toContain('56.000');
  expect(screen.getByTestId('dasbor-guests').textContent).toContain('3');
  expect(await screen.findByText('Laci yang sedang buka')).toBeTruthy();
  fireEvent.click(screen.getByTestId('dasbor-guests'));
  // The report isn't drawn in this test; the tap only leaves word of which one is wanted, and that
  // is read here.
  expect(takeReportRequest()).toMatchObject({ id: 'salesReport' });
});

// The third value is the outlet found on coming back, and undefined stands for the shop's own. So
// the choice of all outlets is kept, while that of another outlet is given up.
test.each([
  ['all outlets', 'Semua outlet', 'Semua outlet'],
  ['another outlet than their own', 'Kemang', undefined],
])('what an owner finds who has looked at %s and comes back', async (_, chosen, found) => {
  shop.db.insert(outlets, { name: 'Kemang', vertical: 'fnb' });
  await refreshOutletsCache();
  // Only Date is faked. The timers stay real, because the findBy calls below need them to go on
  // waiting.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
  open();
  fireEvent.click(await screen.findByRole('button', { name: shop.outlet.name }));
  fireEvent.click(await screen.findByRole('button', { name: chosen }));
  await screen.findByRole('button', { name: chosen });
  // Takes the page off the screen, so the second open starts with new components and can only know
  // what was kept outside them.
  cleanup();
  vi.setSystemTime(Date.now() + 11 * 60_000);
  open();
  await screen.findByRole('button', { name: found ?? shop.outlet.name });
});

test('a tap on a cashier tells how their sum came about', async () => {
  open();
  const row = await screen.findByTestId(`dasbor-staff-row-${till.user.id}`);
  const card = screen.getByTestId('dasbor-staff');
  // The text of the card ends with the sum, which shows that no facts stand below the row while it
  // is closed.
  expect(card.textContent).toMatch(/56\.000$/);
  fireEvent.click(row);
  // Paid at once: there is no time to tell, and no refund.
  expect(card.textContent).toMatch(/Bagian100%Transaksi1Rata-rataRp\s56\.000Penjualan bersihRp\s56\.000/);
  fireEvent.click(row);
  expect(card.textContent).toMatch(/56\.000$/);
});

test('a drawer that was short leads to its count', async () => {
  // 54.000 is counted where 56.000 should be, which is the 2.000 looked for below.
  await shortBy(2_000);
  open();
  fireEvent.click(await screen.findByTestId('dasbor-attention-bar'));
  const button = await screen.findByRole('button', { name: 'Lihat hitungan laci' });
  expect(screen.getByTestId(/dasbor-attention-drawer/).textContent).toMatch(/Kas kurangRp\s2\.000/);
  fireEvent.click(button);
  // The tap has to do both: change the view and choose the very shift that was short.
  expect([getView(), chosenShift.get()]).toEqual(['riwayatShift', till.shiftId]);
});

test('the count of today isn’t said of last month', async () => {
  await shortBy(2_000);
  open();
  expect((await screen.findByTestId('dasbor-closes')).textContent).toContain('2.000');
  fireEvent.click(screen.getByRole('tab', { name: 'Bulan lalu' }));
  await takings();
  // queryByTestId gives null for a card that isn't there, where getByTestId would throw.
  expect(screen.queryByTestId('dasbor-closes')).toBeNull();
});

test('the last figures stay to be seen without a connection', async () => {
  open();
  await takings();
  cleanup();
  // Cut only after the first visit, which has to load the figures that the second one shows. The
  // call it returns gives the shared server its connection back.
  const mend = cutConnection(server);
  open();
  expect(await takings()).toContain('56.000');
  await screen.findByTestId('dasbor-offline');
  mend();
});
