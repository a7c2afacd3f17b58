/*
 * Runs the alarm sheet and its host against a real till server, with sessions begun far enough in
 * the past to be overdue. Most tests open a hall, start a rental, start the bell and then render
 * the host, in that order, so that the alarm is due from the first draw. Two clocks are steered
 * separately: performance.now decides whether a tap counts, while Date moves the rental clock. The
 * bell is ended by hand at the end of the tests that start it.
 */
import { act, fireEvent, renderHook, screen, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { rentalPackages } from '../../../server/src/rental/configRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { floorTables } from '../../../server/src/tables/tables';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { getLists } from '../../api/outbox/queue/lists';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { getRentalView, refreshRentalBoard, rentalNow } from '../session/rentalStore';
import { startRental, stopRental } from '../session/rentalWrites';
import { useWantedUnit } from '../unit/unitPage';
import { AlarmHost } from './AlarmHost';
import { type AlarmActions, AlarmSheet } from './AlarmSheet';
import { startBell } from './bell';
import { dismissedThrough } from './dismissals';
import { unitAlarms } from './unitAlarms';

// Stands in for the sound and resolves to a function that stops nothing, so the bell can start and
// end without any audio.
vi.mock('../../platform/media/ringSound', () => ({ ring: vi.fn(async () => () => {}) }));

const server = await startTillServer();
/**
 * Reads the staff session when it is called, so somebody has to be signed in before anything is
 * wrapped in it.
 */
const asCashier = (part: ReactNode) => (
  <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
    {part}
  </SessionContext>
);

/** With tables whose time is sold. */
async function openHall(...codes: string[]) {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  // M1 is there in any case and comes first, which is why tableId below is its id; further codes
  // follow in the order given.
  const units = ['M1', ...codes].map(
    (code) => db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }).id,
  );
  const { ticket } = rentOut(db, outlet.id, units);
  await shop.owner.patch('/v1/tenant/rental-feature', { rental_feature_enabled: true });
  // Both are loaded only once the tables, the packages and the feature are in place, because the
  // till works from its own copies of the configuration and the board.
  await reloadRentalConfig();
  await refreshRentalBoard(outlet.id);
  return { db, outlet, tableId: units[0]!, units, ticket };
}

// Several tests leave performance.now frozen and one replaces Date; either would otherwise carry
// over into the next test.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test('a tap that was meant for what lay there before answers nothing', async () => {
  const { shop, person } = await openShop(server);
  await signInWith(person, '1234');
  const { db, outlet } = shop;
  const units = ['M1', 'M2'].map(
    (code) => db.insert(floorTables, { outlet_id: outlet.id, code, cleaning_status: 'clean' }).id,
  );
  rentOut(db, outlet.id, units);
  await reloadRentalConfig();
  await refreshRentalBoard(outlet.id);
  const nowSec = rentalNow(outlet.id);
  for (const [at, tableId] of units.entries()) {
    const start = { outletId: outlet.id, tableId, mode: 'open' as const, packageId: null };
    // Begun 3700 and 3699 seconds ago with an alarm after 3600, they are 100 and 99 seconds
    // overdue. The second between them keeps their due times apart.
    await startRental({ ...start, alarmMinutes: 60, nowSec: nowSec - 3_700 + at });
  }
  const actions: AlarmActions = {
    ask: vi.fn(),
    add: vi.fn(),
    playOn: vi.fn(),
    ticket: vi.fn(),
    pay: vi.fn(),
    done: vi.fn(),
  };
  const close = vi.fn();
  // Frozen before the sheet is drawn, so that no time at all has passed when the first taps come.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(1_000);
  const alarms = unitAlarms(getRentalView(outlet.id).sessions, nowSec, null);
  const sheet = (some: typeof alarms) =>
    asCashier(
      <AlarmSheet outletId={outlet.id} alarms={some} isMissed={false} actions={actions} onClose={close} />,
    );
  const { rerender } = renderInTill(sheet(alarms));
  // The first row's button, whichever alarm stands there: after the rerender below, the same tap
  // hits the next guests.
  const tap = () => fireEvent.click(screen.getAllByRole('button', { name: /^Stop & bayar/ })[0]!);
  const dismiss = () => fireEvent.click(screen.getByRole('button', { name: 'Tutup' }));
  tap();
  dismiss();
  // Neither paying nor closing got through, since the sheet had only just come up.
  expect([actions.pay, close].flatMap((answer) => vi.mocked(answer).mock.calls)).toEqual([]);
  // A second after the sheet came up, a tap counts.
  clock.mockReturnValue(2_000);
  tap();
  // The next guests stand in the place of those who have answered.
  rerender(sheet(alarms.slice(1)));
  // The clock still stands at 2000, and the ids have just changed, so this tap is dropped although
  // the one before it counted. Without that, the second guests would pay for a tap meant for the
  // first.
  tap();
  expect(vi.mocked(actions.pay).mock.calls).toEqual([[alarms[0]]]);
  clock.mockReturnValue(3_000);
  tap();
  dismiss();
  expect(vi.mocked(actions.pay).mock.calls).toEqual([[alarms[0]], [alarms[1]]]);
  // Once, although it was tapped twice: the first time fell into the moment after the sheet came
  // up.
  expect(close).toHaveBeenCalledOnce();
});

test('whoever goes from the alarm to the payment isn’t told again that the time is up', async () => {
  const { outlet, tableId } = await openHall();
  const start = { outletId: outlet.id, tableId, mode: 'open' as const, packageId: null };
  // 3700 seconds less the 60 minutes of the alarm leaves it 100 seconds overdue, so it rings
  // without any waiting.
  await startRental({ ...start, alarmMinutes: 60, nowSec: rentalNow(outlet.id) - 3_700 });
  const endBell = startBell();
  const roads = { order: vi.fn(), orderAnew: vi.fn(), pay: vi.fn(), check: vi.fn() };
  renderInTill(
    asCashier(<AlarmHost outletId={outlet.id} roads={roads} isListInSight={false} isPaying={false} />),
  );
  const stop = await screen.findByRole('button', { name: /^Stop & bayar/ });
  // The sum is worked out while the spy still passes through to the real clock, which is then held
  // two seconds ahead. That gets the tap past the check for a seen sheet without a real wait.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 2_000);
  fireEvent.click(stop);
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Stop & bayar/ })).toBeNull());
  // The host noted the unit while its sheet was open, so closing the sheet for the payment makes
  // no news of it.
  expect(screen.queryByText(/^Waktu habis: M1/)).toBeNull();
  endBell();
});

test('whoever pays from the list beside the units has read there that the time is up', async () => {
  const { outlet, tableId } = await openHall();
  const start = { outletId: outlet.id, tableId, mode: 'open' as const, packageId: null };
  await startRental({ ...start, alarmMinutes: 60, nowSec: rentalNow(outlet.id) - 3_700 });
  const endBell = startBell();
  const roads = { order: vi.fn(), orderAnew: vi.fn(), pay: vi.fn(), check: vi.fn() };
  // One flag drives both props, so the list goes out of sight in the very render in which the
  // payment begins.
  const host = (isPaying: boolean) =>
    asCashier(<AlarmHost outletId={outlet.id} roads={roads} isListInSight={!isPaying} isPaying={isPaying} />);
  const { rerender } = renderInTill(host(false));
  // Lets effects and pending promises run, so that the host has noted what the list shows before
  // the payment takes its place.
  await act(async () => {});
  rerender(host(true));
  await act(async () => {});
  expect(screen.queryByText(/^Waktu habis: M1/)).toBeNull();
  endBell();
});

test('a payment hears only of units that nobody has read of, or that ring anew', async () => {
  const { outlet, units } = await openHall('M2');
  const begin = (tableId: string, secondsAgo: number) => {
    const start = { outletId: outlet.id, tableId, mode: 'open' as const, packageId: null };
    return startRental({ ...start, alarmMinutes: 60, nowSec: rentalNow(outlet.id) - secondsAgo });
  };
  // M1 is 3900 seconds overdue and M2 200, each after its 3600 seconds of play.
  await begin(units[0]!, 7_500);
  await begin(units[1]!, 3_800);
  const endBell = startBell();
  const roads = { order: vi.fn(), orderAnew: vi.fn(), pay: vi.fn(), check: vi.fn() };
  const host = (isPaying: boolean) =>
    asCashier(<AlarmHost outletId={outlet.id} roads={roads} isListInSight={!isPaying} isPaying={isPaying} />);
  const { rerender } = renderInTill(host(false));
  await act(async () => {});
  rerender(host(true));
  // Looked up before the next guests begin, as their session will carry the same table id.
  const end = getRentalView(outlet.id).sessions.find(({ table_id }) => table_id === units[0])!;
  // Before the next guests began: the server refuses two games on one unit.
  const nowSec = rentalNow(outlet.id);
  // The stop is dated 3750 seconds back and the next game 3700, which leaves 50 seconds between
  // the two on M1.
  await act(() => stopRental(end.id, nowSec - 3_750, { toldAt: nowSec }));
  // Only M2 rings now, and the list has shown it. The host's note shrinks to M2 here, which is
  // what lets M1 count as news again.
  expect(screen.queryByText(/^Waktu habis/)).toBeNull();
  await act(() => begin(units[0]!, 3_700));
  // One new unit is enough to bring up the line, but it names whatever is ringing, so M2 is in it
  // too.
  await screen.findByText('Waktu habis: M2, M1');
  endBell();
});

test('players whose ticket isn’t sold in the evening choose another one at their unit', async () => {
  const { db, outlet, tableId, ticket } = await openHall();
  const start = { outletId: outlet.id, tableId, mode: 'open_table' as const, packageId: ticket.id };
  await startRental({ ...start, nowSec: rentalNow(outlet.id) - 3_700 });
  // Changed only after the game has begun, so that the start itself still finds its ticket on
  // sale. The reload is needed because the sheet's ticket answer looks into the cached
  // configuration.
  db.update(rentalPackages, ticket.id, { sales_days: 0 });
  await reloadRentalConfig();
  const endBell = startBell();
  const roads = { order: vi.fn(), orderAnew: vi.fn(), pay: vi.fn(), check: vi.fn() };
  const chosen = vi.fn();
  // Listens for the unit that the till is led to, so that the unit's page itself needn't be drawn.
  renderHook(() => useWantedUnit(chosen));
  renderInTill(
    asCashier(<AlarmHost outletId={outlet.id} roads={roads} isListInSight={false} isPaying={false} />),
  );
  const another = await screen.findByRole('button', { name: /^Tiket lagi/ });
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 2_000);
  fireEvent.click(another);
  // With no ticket to sell, the answer leads to the unit instead, and the sheet has to be gone by
  // then so as not to cover it.
  await waitFor(() => expect(chosen).toHaveBeenCalledWith(tableId));
  expect(screen.queryByRole('button', { name: /^Tiket lagi/ })).toBeNull();
  endBell();
});

test('whoever paid their ticket at the start is asked for nothing when its time is up', async () => {
  const { db, outlet, tableId, ticket } = await openHall();
  const start = { outletId: outlet.id, tableId, mode: 'open_table' as const, packageId: ticket.id };
  await startRental({ ...start, nowSec: rentalNow(outlet.id) - 3_700 });
  // Until the start has left the queue, the till goes on showing its bill, whoever closes it.
  await waitFor(() => expect(getLists().queue).toEqual([]));
  // Fetched while the bill is still open, so that the sheet first asks for payment and the change
  // to done can be seen.
  await fetchActiveTabs(outlet.id);
  const endBell = startBell();
  const roads = { order: vi.fn(), orderAnew: vi.fn(), pay: vi.fn(), check: vi.fn() };
  renderInTill(
    asCashier(<AlarmHost outletId={outlet.id} roads={roads} isListInSight={false} isPaying={false} />),
  );
  await screen.findByRole('button', { name: /^Bayar, M1/ });
  // Closed on the server alone: the till learns of it only by fetching the tabs again, after which
  // isPaid holds for the player.
  db.update(orders, db.first(orders, {})!.id, { status: 'closed' });
  await act(() => fetchActiveTabs(outlet.id));
  const done = await screen.findByRole('button', { name: /^Selesai, M1/ });
  expect(screen.queryByRole('button', { name: /^Bayar/ })).toBeNull();
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 2_000);
  fireEvent.click(done);
  await waitFor(() => expect(screen.queryByTestId('alarm-sheet')).toBeNull());
  const [alarm] = unitAlarms(getRentalView(outlet.id).sessions, rentalNow(outlet.id), null);
  // At least, not exactly: the dismissal is stamped with the time of the tap, which comes after
  // the moment at which the alarm began to ring.
  expect(dismissedThrough(alarm!.id)).toBeGreaterThanOrEqual(alarm!.ringAt);
  endBell();
});

// The alarm is due at minute 10 and the lock begins at minute 0. Unlocked at minute 15, the due
// time lies between the two and counts as missed; unlocked at minute 5, it comes afterwards and
// gets the plain title.
test.each([
  ['while the till was locked', 15, 'Waktu habis saat layar terkunci'],
  ['after it was unlocked', 5, 'Waktu habis'],
])('an alarm says when the time was up: %s', async (_, lockedMinutes, title) => {
  // Only Date is replaced. Timers go on in real time, which waitFor and the requests to the server
  // depend on.
  vi.useFakeTimers({ toFake: ['Date'] });
  const { outlet, tableId } = await openHall();
  const start = { outletId: outlet.id, tableId, mode: 'open' as const, packageId: null };
  const nowSec = rentalNow(outlet.id);
  await startRental({ ...start, alarmMinutes: 10, nowSec });
  const endBell = startBell();
  const roads = { order: vi.fn(), orderAnew: vi.fn(), pay: vi.fn(), check: vi.fn() };
  const host = <AlarmHost outletId={outlet.id} roads={roads} isListInSight={false} isPaying={false} />;
  // Unmounting the host is what locking means to it: its cleanup notes the current time as the
  // start of the lock.
  renderInTill(asCashier(host)).unmount();
  // An answer that is on its way while the clock moves makes the server's look wrong.
  await refreshRentalBoard(outlet.id);
  vi.setSystemTime((nowSec + lockedMinutes * 60) * 1000);
  // The host reads the time of unlocking once, when it mounts, so the clock has to be set before
  // this line.
  renderInTill(asCashier(host));
  // By minute 16 the alarm is due in both cases, while the time of unlocking stays as it was read.
  vi.setSystemTime((nowSec + 16 * 60) * 1000);
  await waitFor(() => expect(screen.getByText(title)).toBeTruthy(), { timeout: 5_000 });
  endBell();
});
