/*
 * Drives the shift history pane against a running server: shifts are opened, sold in and closed
 * through its routes, then the pane is rendered and read by its Indonesian texts. One server
 * serves the whole file, while `shop`, `session` and `closeWith` are assigned anew before each
 * test and have no value until then. The tests close their shifts before they open the pane, so
 * that its first load already finds them.
 */
import { aSale, openTill } from '@meradin/server/testing/bills';
import { cleanup, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DEFAULT_STATION } from '../../printer/printerDevice';
import { getPrintJobs } from '../../printer/queue';
import { setPrinterForStation } from '../../printer/registry';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, cutConnection, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { ZHistoryPane } from './ZHistoryPane';

const server = await startTillServer();

let shop: Awaited<ReturnType<typeof openShop>>['shop'];
let session: ReturnType<typeof enterAsOwner>;
/** Sells a coffee for 28.000, and counts the drawer. */
let closeWith: (counted_cash: number, closer?: string) => Promise<string>;
beforeEach(async () => {
  ({ shop } = await openShop(server));
  session = enterAsOwner(anAccount(shop));
  // The user whose session sends the closing is also named in it as the closer. With `closer` that
  // is a second cashier, who closes the shift that `till` opened; without it the opener closes.
  // The returned id leads to the row in the list.
  closeWith = async (counted_cash, closer) => {
    const till = await openTill(shop);
    await till.post('/v1/sales', aSale(shop.outlet.id));
    const by = closer ? await shop.staff('cashier', { display_name: closer }) : till;
    await by.post(`/v1/shifts/${till.shiftId}/close`, {
      client_event_id: crypto.randomUUID(),
      counted_cash,
      closed_by_user_id: by.user.id,
    });
    return till.shiftId;
  };
  setPrinterForStation(DEFAULT_STATION, { id: 'log', name: 'Kasir', transport: 'log' });
});
afterEach(() => setPrinterForStation(DEFAULT_STATION, null));

const open = () =>
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <ZHistoryPane />
    </SessionContext>,
  );
const row = (id: string) => screen.findByTestId(`zh-row-${id}`);
/**
 * Looked up anew at each use, so that no query runs on an element that a later render has
 * replaced.
 */
const detail = async () => within(await screen.findByTestId('z-detail'));

test('an owner finds the shift whose drawer was short, and prints its report again', async () => {
  // One sale of 28.000 is what each drawer should hold: 26.000 counted is 2.000 short, and 28.000
  // agrees.
  const short = await closeWith(26_000);
  const even = await closeWith(28_000);
  open();
  expect((await row(even)).textContent).toContain('Cocok');
  expect((await row(short)).textContent).toMatch(/Kurang Rp\s2\.000.*26\.000 dari 28\.000/);
  fireEvent.click(await row(short));
  const again = await (await detail()).findByRole('button', { name: 'Cetak ulang' });
  expect((await detail()).getByRole('group', { name: 'Perlu dilihat' }).textContent).toMatch(
    /Shift ditutup dengan selisih.*−Rp\s2\.000/,
  );
  // Looking at a report prints nothing.
  expect(getPrintJobs()).toEqual([]);
  fireEvent.click(again);
  // An array in `toMatchObject` must match in length too, so one tap has to make exactly one job.
  await waitFor(() => expect(getPrintJobs()).toMatchObject([{ kind: 'zreport' }]));
});

test('a drawer that held too much says which sales were only sent later', async () => {
  // Twice the 28.000 of the single sale, which leaves the drawer over by 28.000, the price of one
  // more such sale.
  const id = await closeWith(56_000);
  const next = await openTill(shop);
  const { opened_at } = (await shop.owner.get(`/v1/shifts/${id}/z-report`)).body;
  // The sale bears the opening time of the first shift but is sent once that shift is closed and
  // `next` is open. It therefore counts in the later shift, and the note on the first one speaks
  // of 1 sale.
  const then = { client_event_id: crypto.randomUUID(), client_created_at: opened_at, queued: true };
  await next.outbox.post('/v1/sales', aSale(shop.outlet.id, then));
  open();
  fireEvent.click(await row(id));
  expect((await (await detail()).findByTestId('late-sale-note')).textContent).toMatch(
    /^Sebagian penjualan terkirim belakangan1 penjualan tercatat di shift yang dibuka/,
  );
});

test('a shortage that a zero too many in the float explains says so', async () => {
  const { shiftId, user, post } = await openTill(shop, 'cashier', 5_000_000);
  // Nothing was sold, so the float of 5.000.000 is what the drawer should hold. The 500.000
  // counted is a tenth of it, just what one zero too many would make.
  const counted = { counted_cash: 500_000, closed_by_user_id: user.id };
  await post(`/v1/shifts/${shiftId}/close`, { client_event_id: crypto.randomUUID(), ...counted });
  open();
  fireEvent.click(await row(shiftId));
  await (await detail()).findByText(/^Mungkin modal awalnya Rp.500\.000, salah ketik jadi Rp.5\.000\.000/);
});

test('whoever puts right what had left a counted drawer reads that nothing is missing any more', async () => {
  const { shiftId, user, post } = await openTill(shop, 'manager', 100_000);
  const event = () => ({ client_event_id: crypto.randomUUID() });
  const paid = { type: 'pay_out', amount: 45_000, reason: 'Air galon', actor_user_id: user.id };
  await post(`/v1/shifts/${shiftId}/till-movements`, { ...event(), ...paid });
  // A float of 100.000 less 45.000 paid out leaves 55.000, so a count of 42.000 is 13.000 short.
  const counted = { counted_cash: 42_000, closed_by_user_id: user.id };
  await post(`/v1/shifts/${shiftId}/close`, { ...event(), ...counted });
  open();
  fireEvent.click(await row(shiftId));
  fireEvent.click(await (await detail()).findByText('Air galon'));
  // The keys enter 58.000 in place of 45.000. The drawer should then hold 100.000 − 58.000 =
  // 42.000, which is what was counted.
  for (const name of ['5', '8', '000', 'Betulkan'])
    fireEvent.click(await screen.findByRole('button', { name }));
  expect(await (await detail()).findByText('Setelah dibetulkan: Cocok')).toBeTruthy();
  // The heading still tells the shortage as it was at closing; the correction stands beside it and
  // does not replace it.
  expect((await detail()).getByRole('heading', { name: /^Kurang Rp.13\.000/ })).toBeTruthy();
});

test('a shortage carries the name of whoever counted, not of whoever opened the shift', async () => {
  const id = await closeWith(26_000, 'Rini');
  open();
  expect((await row(id)).textContent).toMatch(/^Ditutup RiniKurang/);
  fireEvent.click(await row(id));
  expect((await (await detail()).findByText(/^Ditutup oleh/)).textContent).toContain('Rini');
});

test('a report that was looked at once is there without a connection', async () => {
  const id = await closeWith(28_000);
  open();
  fireEvent.click(await row(id));
  await (await detail()).findByText('LAPORAN TUTUP SHIFT');
  // Unmounting drops the state of the components, so the second pane has to get the report from
  // something kept outside them.
  cleanup();
  // The cut comes after the first look, since that look is what makes the report available. `mend`
  // ends it for the server that the tests share.
  const mend = cutConnection(server);
  open();
  fireEvent.click(await row(id));
  expect(await (await detail()).findByText('LAPORAN TUTUP SHIFT')).toBeTruthy();
  mend();
});
