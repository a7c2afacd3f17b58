/*
 * Presses the controller's time buttons against a real till server and reads the outcome from the
 * server's own session row. Before each test a shop is opened with unit M1, a session whose alarm
 * is set to 30 minutes, and a booking 75 minutes ahead. The small Unit component offers the
 * buttons, and AddTimeConfirmSheet beside it asks when added time runs into the booking. Some
 * tests drop or delay answers, to check that time is added once and that other actions still get
 * through.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { reservations } from '../../../server/src/booking/rows';
import { rentalCategories, rentalOutlets } from '../../../server/src/rental/configRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { rentalSessions } from '../../../server/src/rental/rows';
import { floorTables } from '../../../server/src/tables/tables';
import { drain } from '../../api/outbox/drain';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { RentalClockHeader } from '../bill/RentalClockHeader';
import { findRentalSession, refreshRentalBoard, rentalNow } from '../session/rentalStore';
import { startRental } from '../session/rentalWrites';
import { AddTimeConfirmSheet } from './AddTimeConfirmSheet';
import { useUnitController } from './useUnitController';

const server = await startTillServer();
const nowhere = () => {};
const roads = { order: nowhere, orderAnew: nowhere, pay: nowhere, check: nowhere };
const codeOf = () => 'M1';
let shop: Awaited<ReturnType<typeof openShop>>['shop'];
let sessionId: string;
/**
 * Minutes from the start to the alarm as the server has them: an alarm 3,600 seconds after
 * started_at gives 60. The row can be ahead of the till's store, which is what the tests with lost
 * answers rely on.
 */
const alarmIn = async () => {
  const row = shop.db.get(rentalSessions, sessionId);
  return row.alarm_at === null ? null : Math.round((row.alarm_at - row.started_at) / 60);
};

beforeEach(async () => {
  const opened = await openShop(server);
  shop = opened.shop;
  const { user } = await shop.staff('manager', { display_name: 'Lina' });
  await signInWith({ ...opened.person, id: user.id, userId: user.id, name: 'Lina' }, '1234');
  const outlet_id = shop.outlet.id;
  const table_id = shop.db.insert(floorTables, { outlet_id, code: 'M1', cleaning_status: 'clean' }).id;
  const { category } = rentOut(shop.db, outlet_id, [table_id]);
  shop.db.update(rentalCategories, category.id, { cutoff_mode: 'auto_stop' });
  shop.db.insert(reservations, {
    outlet_id,
    table_id,
    contact_name: 'Ratna',
    party_size: 2,
    status: 'booked',
    reserved_for: new Date(Date.now() + 75 * 60_000).toISOString(),
  });
  // The category was changed straight in the database, so the config is loaded after that. The
  // start is then drained to the server before the board is refreshed, so that the store holds the
  // session the server knows.
  await reloadRentalConfig();
  const start = { outletId: outlet_id, tableId: table_id, mode: 'open' as const, packageId: null };
  ({ sessionId } = await startRental({ ...start, alarmMinutes: 30, nowSec: rentalNow(outlet_id) }));
  await drain({ sendWhileOffline: true });
  await refreshRentalBoard(outlet_id);
});

function Unit() {
  const { addTime, cutTime, pause } = useUnitController(codeOf, roads);
  // Each button looks up the session when it is pressed, so it works on what the store holds then
  // and not on what it held at render.
  const rest = () => pause([findRentalSession(sessionId)!.session], { reason: '', minutes: null });
  const add = (minutes: number) => () => addTime(findRentalSession(sessionId)!.session, { minutes });
  const cut = () => {
    const { session } = findRentalSession(sessionId)!;
    // Puts the end at 30 minutes after the start, whatever was added before. The 60 minutes match
    // the one use below, where 90 goes back to 30.
    cutTime(session, { minutes: 60, alarm_at: session.record.startedAt + 30 * 60 });
  };
  return (
    <>
      {Object.entries({ 30: add(30), 60: add(60), Kurangi: cut, Jeda: rest }).map(([name, onPress]) => (
        <GhostButton key={name} onPress={onPress}>
          {name}
        </GhostButton>
      ))}
      <AddTimeConfirmSheet />
    </>
  );
}

const open = () =>
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Unit />
    </SessionContext>,
  );

test('more time than until the next guests is added only by who answers for it', async () => {
  open();
  // 30 + 30 = 60 minutes ends before the booking at 75, so the time is added without a question.
  fireEvent.click(screen.getByText('30'));
  await waitFor(async () => expect(await alarmIn()).toBe(60));
  await refreshRentalBoard(shop.outlet.id);

  // The refreshed session ends at 60, and another hour makes 120, past the booking. The row must
  // stay at 60 until somebody confirms.
  fireEvent.click(screen.getByText('60'));
  await screen.findByText(/Ratna sudah memesan/);
  expect(await alarmIn()).toBe(60);
  fireEvent.click(screen.getByTestId('clash-go'));
  await waitFor(async () => expect(await alarmIn()).toBe(120));
});

test('who answers for more time reads until when it lasts, as above the order: closing time ends it', async () => {
  // Closing lies 80 minutes ahead. The 7 hours on top make the UTC parts of this date read as the
  // outlet's local time, which both close_min and the text on the button need.
  const closing = new Date(Date.now() + (80 + 7 * 60) * 60_000);
  const close_min = closing.getUTCHours() * 60 + closing.getUTCMinutes();
  // Opening two hours after closing keeps the present within the opening hours. The remainder
  // carries it past midnight: closing at 23:00 gives 1,380 + 120 = 1,500, so 60, which is 01:00.
  const day = { open_min: (close_min + 120) % 1_440, close_min, closed: false };
  shop.db.update(rentalOutlets, shop.outlet.id, {
    hours: [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({ weekday, ...day })),
  });
  await reloadRentalConfig();
  open();
  fireEvent.click(screen.getByText('60'));
  const until = closing.toISOString().slice(11, 16).replace(':', '.');
  const go = await screen.findByTestId('clash-go');
  expect(go.textContent).toBe(`Tetap tambah sampai ${until}`);
  fireEvent.click(go);
  // The alarm takes the whole hour, 30 + 60 = 90, while the button and the clock header stop at
  // closing, 80 minutes away. The header may already have lost a minute, hence 19 or 20.
  await waitFor(async () => expect(await alarmIn()).toBe(90));
  await refreshRentalBoard(shop.outlet.id);
  const { session } = findRentalSession(sessionId)!;
  renderInTill(
    <RentalClockHeader session={session} price={0} discount={0} compact={false} onOpen={nowhere} />,
  );
  screen.getByText(/sisa 1 jam (19|20)/);
});

test.each(['before it is asked about again', 'while it is asked about again'])(
  'an hour over a booking whose answer was lost is added once: connected %s',
  async (since) => {
    open();
    // The server adds the hour and its answer alone is lost: the row says 90 though the till
    // reports no connection.
    server.fail(/events$/, { dropAnswer: true }, { times: 1 });
    // With the board failing as well, hasArrived can't find the event until comesBack is called.
    const comesBack = server.fail(/board/, { status: 503 });
    const add = async () => {
      fireEvent.click(screen.getByText('60'));
      fireEvent.click(await screen.findByTestId('clash-go'));
    };
    await add();
    await screen.findByText(/Tidak ada koneksi/);
    expect(await alarmIn()).toBe(90);
    // Back before the press, the first look in addDespite finds the hour and no question appears.
    // Back while the sheet is open, the second look, after the confirmation, finds it before
    // anything is sent.
    if (since.startsWith('before')) comesBack();
    fireEvent.click(screen.getByText('60'));
    if (since.startsWith('while')) {
      const go = await screen.findByTestId('clash-go');
      comesBack();
      fireEvent.click(go);
    }
    await screen.findByText(/^M1 sampai /);
    expect(screen.queryByTestId('clash-go')).toBeNull();
    expect(await alarmIn()).toBe(90);

    // Whoever wants another hour then adds it.
    await add();
    // The hour that was found has been forgotten, so this one is sent as new: 90 + 60 = 150.
    await waitFor(async () => expect(await alarmIn()).toBe(150));
  },
);

test('time over a booking that arrived without an answer and was cut since is asked about anew', async () => {
  open();
  server.fail(/events$/, { dropAnswer: true }, { times: 1 });
  const comesBack = server.fail(/board/, { status: 503 });
  fireEvent.click(screen.getByText('60'));
  fireEvent.click(await screen.findByTestId('clash-go'));
  await screen.findByText(/Tidak ada koneksi/);
  comesBack();
  await refreshRentalBoard(shop.outlet.id);
  // changeEnd forgets unanswered time after a shorten. The next hour is therefore asked about
  // again and counts from the cut end: 30 + 60 = 90.
  fireEvent.click(screen.getByText('Kurangi'));
  await waitFor(async () => expect(await alarmIn()).toBe(30));
  fireEvent.click(screen.getByText('60'));
  fireEvent.click(await screen.findByTestId('clash-go'));
  await waitFor(async () => expect(await alarmIn()).toBe(90));
});

test('a pause counts while time over a booking still waits for its answer', async () => {
  open();
  const comesThrough = server.fail(/events$/, { delay: 2_000 }, { times: 1 });
  fireEvent.click(screen.getByText('60'));
  fireEvent.click(await screen.findByTestId('clash-go'));
  // Lets the request for more time get under way, so that the pause is pressed while its answer is
  // held back.
  await new Promise((done) => setTimeout(done, 100));
  fireEvent.click(screen.getByText('Jeda'));
  await waitFor(() => expect(findRentalSession(sessionId)!.session.status).toBe('paused'));
  comesThrough();
  // The request may be held for 2 seconds, longer than the one second waitFor allows by default.
  await waitFor(async () => expect(await alarmIn()).toBe(90), { timeout: 4_000 });
});
