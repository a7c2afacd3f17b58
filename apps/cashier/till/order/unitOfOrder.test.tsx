/*
 * Checks how an order and the running clocks of its rental units stay together when guests move,
 * stop, pay or are joined by a member. openOrder starts a rental at M1, sends it to the server,
 * fetches the resulting bill and resumes it on the selling screen; playOnBoth adds M2 to the same
 * bill. The till's writes go through an outbox, so tests call arrive to send them before they read
 * the server's rows. The last test compares the sums on the screen with those of the printed bill,
 * for random times and prices.
 */
import { randomUUID } from 'node:crypto';
import { aKelas } from '@meradin/domain/rental/config.fixture';
import { act, fireEvent, renderHook, screen, waitFor } from '@testing-library/react';
import fc from 'fast-check';
import { Dimensions } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { rentalKelas, rentalUnits } from '../../../server/src/rental/configRows';
import { memberWithHours, rentOut } from '../../../server/src/rental/hall.fixture';
import { rentalPlayers, rentalSessions } from '../../../server/src/rental/rows';
import { floorTables } from '../../../server/src/tables/tables';
import { anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { drain } from '../../api/outbox/drain';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { refreshTablesCache } from '../../api/tables/tables';
import { resumeTab } from '../../bills/resumeTab';
import { changeCart, getCart } from '../../cart/cartStore';
import { getTotals, useTotals } from '../../cart/useTotals';
import { fmtNum } from '../../kit/format/money';
import { aCartLine } from '../../order/cartLine.fixture';
import { refreshRentalBoard, rentalNow } from '../../rental/session/rentalStore';
import { startRental, stopRental } from '../../rental/session/rentalWrites';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession, lockStaff } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { billCheckCart } from '../billCheck/billCheckCart';
import { SellView } from '../SellView';
import { openSheet } from '../sheets';

const server = await startTillServer();
afterEach(lockStaff);
// Takes back the window size and any frozen clock, so that neither reaches the next test.
afterEach(() => void vi.restoreAllMocks());

/** The order of guests who play, beside the free unit M2. */
async function openOrder(mode: 'open' | 'open_table' = 'open', played = 0) {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  // Both are plain tables at first; rentOut below makes rental units of them and returns the
  // ticket that serves as a package.
  const [m1, m2] = ['M1', 'M2'].map((code) =>
    db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }),
  );
  const { ticket } = rentOut(db, outlet.id, [m1!.id, m2!.id]);
  await reloadRentalConfig();
  // The start is set back by the given number of seconds, so 600 gives a clock that already shows
  // 10 minutes. An open rental has no package; "open_table" needs the ticket's id.
  await startRental({
    outletId: outlet.id,
    tableId: m1!.id,
    mode,
    packageId: mode === 'open' ? null : ticket.id,
    nowSec: rentalNow(outlet.id) - played,
  });
  // Sends what waits in the outbox now, even if the till counts as offline.
  const arrive = () => drain({ sendWhileOffline: true });
  // The bill exists on the server only after the start has been sent, so the board and the tabs
  // are fetched afterwards.
  await arrive();
  await refreshRentalBoard(outlet.id);
  const [bill] = await fetchActiveTabs(outlet.id);
  resumeTab(bill!);
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  renderInTill(
    <SessionContext value={session}>
      <SellView />
    </SessionContext>,
  );
  return { shop, db, outlet, bill: bill!, arrive, free: m2! };
}

test('a member on the bill is asked once whether they play, and then has their hours', async () => {
  const { db, shop } = await openOrder();
  const { kelas_id } = db.first(rentalUnits, {})!;
  // The hours are for the class of the rented unit, so that they can be used at it.
  const id = await memberWithHours(shop, kelas_id);
  act(() => changeCart((cart) => ({ ...cart, customer: { id, name: 'Ratna' } })));
  fireEvent.click(await screen.findByTestId('member-plays'));
  await screen.findByTestId('use-prepaid');
  fireEvent.click(screen.getByTestId('guest-save'));
  // Saving has to put both the member and one lot of prepaid hours on the session. The question
  // must then be gone, as it has its answer.
  await waitFor(() =>
    expect(db.first(rentalSessions, {})).toMatchObject({
      member_customer_id: id,
      kuota_lot_ids: [expect.any(String)],
    }),
  );
  await waitFor(() => expect(screen.queryByTestId('member-plays')).toBeNull());
});

test('whoever only pays for those who play isn’t asked again', async () => {
  const { shop, db } = await openOrder();
  const id = await memberWithHours(shop, db.first(rentalUnits, {})!.kelas_id);
  act(() => changeCart((cart) => ({ ...cart, customer: { id, name: 'Ratna' } })));
  fireEvent.click(await screen.findByTestId('member-pays'));
  await waitFor(() => expect(screen.queryByTestId('member-plays')).toBeNull());
  // Paying for others leaves the session without a member, so nobody's hours are used up.
  expect(db.first(rentalSessions, {})?.member_customer_id).toBeNull();
});

test('guests who play take their clock along when their order moves', async () => {
  const { db, bill, arrive, free } = await openOrder();
  fireEvent.click(await screen.findByRole('button', { name: 'Pindah' }));
  fireEvent.click(await screen.findByTestId('move-to-M2'));
  // The move passes through the outbox, so each try sends again and then looks. The session has to
  // be running at M2: it moved along and was not stopped and started anew.
  await vi.waitFor(async () => {
    await arrive();
    expect(db.first(rentalSessions, {})).toMatchObject({ table_id: free.id, status: 'running' });
  });
  expect(db.get(orders, bill.id).table_id).toBe(free.id);
  await screen.findByText('Meja M2');
  await screen.findByText('M2 · 0 menit');
});

test('an order says when its time costs more, unless that rises with each minute', async () => {
  // With 600 seconds played, the clock reads 10 minutes after the move as well, which shows that
  // the time is carried over.
  const { db, outlet, arrive, free } = await openOrder('open', 600);
  await screen.findByText(/biaya naik/);
  const { category_id, windows } = db.first(rentalKelas, {})!;
  // 60,000 an hour comes to 1,000 a minute. With a price that climbs so steadily, a notice of the
  // next rise would tell the guests nothing, so it has to disappear.
  const dearer = windows.map((each) => ({ ...each, price_per_hour: 60_000 }));
  const vip = db.insert(rentalKelas, { ...aKelas({ category_id, windows: dearer }), id: randomUUID() });
  // Only M2 gets the dearer class, and the till has to reload its configuration before the move to
  // know of it.
  db.update(rentalUnits, free.id, { kelas_id: vip.id });
  await reloadRentalConfig();
  fireEvent.click(screen.getByRole('button', { name: 'Pindah' }));
  fireEvent.click(await screen.findByTestId('move-to-M2'));
  await arrive();
  await refreshRentalBoard(outlet.id);
  await screen.findByText('M2 · 10 menit');
  expect(screen.queryByText(/biaya naik/)).toBeNull();
});

test('a player who goes to eat leaves the game as their order moves', async () => {
  const { db, outlet, bill } = await openOrder('open_table');
  // K1 is an ordinary table without a clock. It is added after the till has loaded its tables,
  // hence the refresh.
  db.insert(floorTables, { outlet_id: outlet.id, code: 'K1', cleaning_status: 'clean' });
  await refreshTablesCache(outlet.id);
  fireEvent.click(await screen.findByRole('button', { name: 'Pindah' }));
  fireEvent.click(await screen.findByTestId('player-to-K1'));
  // The player is marked as moved while the order goes to K1, so the two no longer share a place.
  await vi.waitFor(() => expect(db.first(rentalPlayers, {})!.status).toBe('moved'));
  expect(db.get(floorTables, db.get(orders, bill.id).table_id!).code).toBe('K1');
});

test('guests who play elsewhere than they have eaten play on while their bill follows them', async () => {
  const { free } = await openOrder();
  // The cart now says M2 while the clock still runs at M1. The button must then ask for a table
  // for the bill.
  act(() => changeCart((cart) => ({ ...cart, table: { ...free, seats: 4 } })));
  fireEvent.click(await screen.findByRole('button', { name: 'Pindah' }));
  await screen.findByText('Pindah ke meja mana?');
});

/** The same guests play on both units. */
async function playOnBoth() {
  const { db, outlet, bill, arrive, free } = await openOrder();
  // Passing the existing order's id puts the second session on the same bill; without it M2 would
  // not be tied to this order.
  await startRental({
    outletId: outlet.id,
    tableId: free.id,
    mode: 'open',
    packageId: null,
    nowSec: rentalNow(outlet.id),
    existingOrderId: bill.id,
  });
  await arrive();
  await refreshRentalBoard(outlet.id);
  const statuses = () => db.list(rentalSessions, {}).map(({ status }) => status);
  return { bill, arrive, statuses };
}

test('whose own stop was pressed can stop alone, while the others on their bill play on', async () => {
  const { bill, arrive, statuses } = await playOnBoth();
  // Freezes the clock, so that the question and the first tap on its answer fall on the same
  // instant. The test alone decides how much time lies between them.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now());
  const pressStop = async () => {
    act(() => openSheet({ kind: 'unit', tableId: bill.table_id! }));
    fireEvent.click(await screen.findByTestId('unit-stop-pay'));
    return screen.findByRole('button', { name: 'M1: Stop, bayar nanti' });
  };
  // A second quick tap is no answer.
  fireEvent.click(await pressStop());
  // The clock is already frozen, so reading it gives the last set value and each such line moves
  // it on by one second.
  clock.mockReturnValue(performance.now() + 1_000);
  fireEvent.click(screen.getByRole('button', { name: 'Tutup' }));
  await arrive();
  // The tap that came at once was ignored and the question was then closed, so both clocks still
  // run.
  expect(statuses()).toEqual(['running', 'running']);
  // Who wants the whole order paid has said nothing about a single unit.
  fireEvent.click(await screen.findByRole('button', { name: /^Stop & bayar/ }));
  fireEvent.click(await screen.findByRole('button', { name: 'Masih main' }));

  // The question comes up afresh at the moved clock. One second later the same button counts, and
  // stops M1 alone.
  const later = await pressStop();
  clock.mockReturnValue(performance.now() + 1_000);
  fireEvent.click(later);
  await vi.waitFor(async () => {
    await arrive();
    expect(statuses()).toEqual(['stopped', 'running']);
  });
  // Undoing has to bring M1 back to running and leave M2 as it was.
  fireEvent.click(await screen.findByRole('button', { name: /^Urungkan/ }));
  await vi.waitFor(() => expect(statuses()).toEqual(['running', 'running']));
});

test('a payment stops several units only once somebody wants all of them stopped', async () => {
  const { arrive, statuses } = await playOnBoth();

  // Two clocks run on the bill, so paying first has to name them and ask. "Masih main" leaves both
  // alone.
  fireEvent.click(await screen.findByRole('button', { name: /^Stop & bayar/ }));
  await screen.findByText(/M1, M2 masih main/);
  fireEvent.click(screen.getByText('Masih main'));
  await arrive();
  expect(statuses()).toEqual(['running', 'running']);
  // A second quick tap is no answer to a question that has just come up.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now());
  fireEvent.click(await screen.findByRole('button', { name: /^Stop & bayar/ }));
  fireEvent.click(await screen.findByTestId('stop-others'));
  await arrive();
  expect(statuses()).toEqual(['running', 'running']);
  // The same button is pressed again a second later, and only now do both units stop.
  clock.mockReturnValue(performance.now() + 1_000);
  fireEvent.click(screen.getByTestId('stop-others'));
  await vi.waitFor(async () => {
    await arrive();
    expect(statuses()).toEqual(['stopped', 'stopped']);
  });
});

test('what a friend has ordered apart is named at the unit and in its payment', async () => {
  const { shop, db, outlet, bill, arrive } = await openOrder();
  const till = await openTill(shop);
  // Stops the clock at one hour from now, so the unit has played time to pay for and nothing is
  // left running.
  await stopRental(db.first(rentalSessions, {})!.id, rentalNow(outlet.id) + 3_600);
  await arrive();
  // A second order at the same table, which does not belong to the bill in the cart. Both caches
  // are refreshed below so that the unit's sheet can know of it.
  await till.post('/v1/orders', anOrder(outlet.id, { table_id: bill.table_id }));
  await Promise.all([refreshRentalBoard(outlet.id), fetchActiveTabs(outlet.id)]);
  act(() => openSheet({ kind: 'unit', tableId: bill.table_id! }));
  await screen.findByText('Meja M1 masih punya 1 bon lain');
  fireEvent.click(screen.getByTestId('unit-stop-pay'));
  await screen.findByText('Terima pembayaran');
  // The notice has to be repeated in the payment, because whoever pays there no longer sees the
  // unit's sheet.
  expect(screen.getByRole('alert').textContent).toBe('Meja M1 masih punya 1 bon lain');
});

test('whoever plays is in every sum of their order, as on the bill that is printed for them', async () => {
  await openOrder();
  const began = Date.now();
  const { result, rerender } = renderHook(() => useTotals());
  // Only Date is faked. Real timers keep running, which the waiting further down depends on.
  vi.useFakeTimers({ toFake: ['Date'] });
  // Thirty random cases of 1 to 600 minutes with up to three lines. An empty order is among the
  // possible ones, so the playing time has to count even where nothing was ordered.
  fc.assert(
    fc.property(
      fc.integer({ min: 1, max: 600 }),
      fc.array(fc.integer({ min: 500, max: 90_000 }), { maxLength: 3 }),
      (minutes, prices) => {
        vi.setSystemTime(began + minutes * 60_000);
        const order = prices.map((price, at) => aCartLine({ id: `${at}`, price }));
        // The baseline equals the number of lines, so all of them count as already on the bill and
        // none as unsent.
        act(() => changeCart((cart) => ({ ...cart, order, baseline: order.length })));
        rerender();
        // getTotals without an argument knows just the cart's lines, while billCheckCart adds the
        // time played. The printed total must therefore be higher from the first minute on, and
        // the hook behind the screen must agree with it.
        const printed = getTotals(billCheckCart(getCart()));
        expect(printed.total).toBeGreaterThan(getTotals().total);
        expect(result.current.totalRounded).toBe(printed.totalRounded);
      },
    ),
    { numRuns: 30 },
  );
  // A fixed case to look at on the screen: 90 minutes of play and one line of 7,000.
  vi.setSystemTime(began + 90 * 60_000);
  act(() => changeCart((cart) => ({ ...cart, order: [aCartLine({ price: 7_000 })], baseline: 1 })));
  rerender();
  // It grows with each minute, while nobody presses anything.
  expect(screen.getByText('Total').closest('[role=status]')?.getAttribute('aria-live')).toBe('off');
  act(() => openSheet({ kind: 'breakdown' }));
  // Taken from the hook, so the screen is held to the very sum that was compared with the printed
  // bill above.
  const subtotal = fmtNum(result.current.subtotal);
  // In the order's foot, and in the sheet.
  await waitFor(() => expect(screen.getAllByText(new RegExp(`${subtotal}$`))).toHaveLength(2));
});
