/*
 * Runs the real bell against a till server and a test shop, with the clock and the one-second tick
 * in the tests' hands. The setup signs in, loads config and board, and then starts the bell, which
 * rings through a mocked `ring`. A test changes a session through the till's own writes or
 * straight on the server, moves time on with `after`, and counts the calls of `ring`. The server
 * is shared by the tests; shop, ticks and mock are set up anew before each.
 */
import type { TestBusiness } from '@meradin/server/testing';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type DeviceRow, devices } from '../../../server/src/core/identity';
import { rentalOutlets, rentalPackages } from '../../../server/src/rental/configRows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { floorTables } from '../../../server/src/tables/tables';
import { drain } from '../../api/outbox/drain';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { newClientEventId } from '../../api/write/clientEventId';
import { ring } from '../../platform/media/ringSound';
import { pageTimers, setTickSource } from '../../platform/tickSource';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { startTillServer } from '../../testing/startTillServer';
import { getRentalView, refreshRentalBoard, rentalNow } from '../session/rentalStore';
import { sendRentalEvent, startRental } from '../session/rentalWrites';
import { askedBy } from './askedBy';
import { startBell } from './bell';
import { dismissAlarms } from './dismissals';
import { unitAlarms } from './unitAlarms';

/**
 * What the mocked `ring` resolves with. The bell calls it to cut a sound short, so a call here
 * proves that it did.
 */
const silence = vi.fn();
vi.mock('../../platform/media/ringSound', () => ({ ring: vi.fn() }));

const server = await startTillServer();
let shop: TestBusiness;
let outletId: string;
let units: string[];
const ticks = new Set<unknown>();
/**
 * Does nothing until a bell runs, so that the clean-up also works when the setup fails halfway.
 */
let end = () => {};

beforeEach(async () => {
  // With nothing but Date faked, requests to the server and their timers go on as usual while the
  // clock stands.
  vi.useFakeTimers({ toFake: ['Date'] });
  vi.mocked(ring).mockReset().mockResolvedValue(silence);
  ticks.clear();
  setTickSource({
    ...pageTimers,
    // Keeps the one-second ticks for `after` to call, and hands the function back as its own
    // handle, by which clearInterval finds it. Other intervals, such as the five-minute look for
    // other tills, don't run at all.
    setInterval: (tick, ms) => ms === 1000 && ticks.add(tick) && tick,
    clearInterval: (tick) => ticks.delete(tick),
  });
  const opened = await openShop(server);
  const { person } = opened;
  shop = opened.shop;
  await signInWith(person, '1234');
  outletId = shop.outlet.id;
  units = ['M1', 'M2'].map(
    (code) => shop.db.insert(floorTables, { outlet_id: outletId, code, cleaning_status: 'clean' }).id,
  );
  rentOut(shop.db, outletId, units);
  // The window of these tests is a phone's.
  shop.db.update(rentalOutlets, outletId, { settings: { phone_alarm: true } });
  // The feature and the units have to be in the cached config before the bell starts: `rentsAt` is
  // false without them, and no outlet would be watched.
  await shop.owner.patch('/v1/tenant/rental-feature', { rental_feature_enabled: true });
  await reloadRentalConfig();
  await refreshRentalBoard(outletId);
  end = startBell();
});
afterEach(() => {
  // Ends the bell while the tick source that gave out its handles is still in place.
  end();
  setTickSource(null);
  vi.useRealTimers();
});

const start = async (alarmMinutes: number, unit = 0) => {
  const request = { outletId, tableId: units[unit]!, mode: 'open' as const, packageId: null, alarmMinutes };
  return (await startRental({ ...request, nowSec: rentalNow(outletId) })).sessionId;
};
/** Minutes later, with the second in which the bell looks. */
const after = async (minutes: number) => {
  // What waits in the outbox goes first, so that the board read next has it.
  await drain({ sendWhileOffline: true });
  await refreshRentalBoard(outletId);
  // The jumps add up: after(59) and after(1.1) lead to minute 60.1. Each tick runs once per jump,
  // not once for each second passed.
  vi.setSystemTime(Date.now() + minutes * 60_000);
  for (const tick of ticks) (tick as () => void)();
  // `ring` is called within the tick itself; these turns are for what follows once its promise
  // resolves.
  await Promise.resolve();
  await Promise.resolve();
};
const rings = () => vi.mocked(ring).mock.calls.length;

test('rings when time is up, every three minutes until somebody comes, and once for two units', async () => {
  await start(60);
  const second = await start(60, 1);
  await after(59);
  expect(rings()).toBe(0);
  await after(1.1);
  // Minute 61.1 is 60 seconds after the first ring, short of the 180 that have to pass. At 63.1
  // they have.
  await after(1);
  expect(rings()).toBe(1);
  await after(2);
  expect(rings()).toBe(2);
  // Playing on is an answer; the other one still waits.
  await sendRentalEvent(second, { type: 'ack', device_time: rentalNow(outletId) });
  await after(3);
  expect(rings()).toBe(3);
});

test('is quiet once silenced here, and rings again for a guest who was only asked', async () => {
  const sessionId = await start(60);
  await after(62);
  // Silenced up to minute 62, which covers an alarm due at minute 60. Asking at minute 72 moves
  // `ringAt` to 75, later than the silence reaches, so it rings at 75 but not at 74.
  dismissAlarms([sessionId], rentalNow(outletId));
  expect(silence).toHaveBeenCalled();
  await after(10);
  expect(rings()).toBe(1);
  await sendRentalEvent(sessionId, { type: 'ask', device_time: rentalNow(outletId) });
  await after(2);
  expect(rings()).toBe(1);
  await after(1);
  expect(rings()).toBe(2);
  // A function, so that each look takes the board and the clock as they are by then.
  const alarm = () => unitAlarms(getRentalView(outletId).sessions, rentalNow(outletId), null)[0]!;
  expect(askedBy(alarm())).toEqual({ staff: 'Sari', isHere: true });
  // More time is another alarm, about which nobody has been asked.
  await sendRentalEvent(sessionId, { type: 'extend', minutes: 30, device_time: rentalNow(outletId) });
  await after(31);
  // Without a player `lastAsked` doesn't compare times, so the null rests on `ringAt` being no
  // later than `dueAt`.
  expect(askedBy(alarm())).toBeNull();
});

test('a player who was asked at one till isn’t asked again at the other, and nobody else counts as asked', async () => {
  const { id: ticketId } = shop.db.first(rentalPackages, { kind: 'ticket' })!;
  const request = { outletId, tableId: units[0]!, mode: 'open_table' as const, packageId: ticketId };
  const players = ['Pemain 2'].map((label) => ({ label, memberCustomerId: null }));
  const { sessionId } = await startRental({ ...request, players, nowSec: rentalNow(outletId) });
  await after(70);
  // `after` reads the board before it moves the clock, so it is read once more at the later time.
  await refreshRentalBoard(outletId);
  const alarms = () => unitAlarms(getRentalView(outletId).sessions, rentalNow(outletId), null);
  const [first] = alarms();
  const now = rentalNow(outletId);
  // Posted by the owner straight to the server, past this till's outbox, so the question doesn't
  // count as asked here.
  await shop.owner.post(`/v1/rental/sessions/${sessionId}/events`, {
    client_event_id: newClientEventId(),
    type: 'ask',
    player_id: first!.player!.id,
    device_time: now,
    device_sent_at: now,
  });
  await refreshRentalBoard(outletId);
  // True picks the player who was asked, false another one of the same table.
  const of = (isFirst: boolean) => alarms().find(({ id }) => (id === first!.id) === isFirst)!;
  // Asked at `now`, the first rings again 180 seconds later. The other keeps a `ringAt` that has
  // passed, since `lastAsked` compares the player's id.
  expect([of(true).ringAt, askedBy(of(true))]).toEqual([now + 180, { staff: 'Ibu Uji', isHere: false }]);
  expect([of(false).ringAt < now, askedBy(of(false))]).toEqual([true, null]);
});

test('a phone that is to be quiet rings all the same while no other till would be heard', async () => {
  const { db } = shop;
  db.update(rentalOutlets, outletId, { settings: { phone_alarm: false } });
  await reloadRentalConfig();
  await start(60);
  await after(62);
  // The bell takes itself for one of several tills until `soleCashierDevice` has answered.
  await vi.waitFor(() => expect(rings()).toBe(1));

  // A new bell asks about other tills at once; the interval that would ask again doesn't run here.
  end();
  const [{ id: _, ...own }] = db.list(devices, { outlet_id: outletId }) as [DeviceRow];
  db.insert(devices, { ...own, install_id: 'other', last_seen_at: new Date().toISOString() });
  end = startBell();
  await after(1);
  // Only what comes after this counts, and five minutes would be long enough for another ring.
  vi.mocked(ring).mockClear();
  await after(5);
  expect(rings()).toBe(0);
});

test('rings on after a restart, as soon as the page may be heard', async () => {
  await start(60);
  await after(65);
  end();
  // Null stands for a page that may not sound yet. The new bell remembers no earlier rings, so it
  // tries at once.
  vi.mocked(ring).mockReset().mockResolvedValueOnce(null).mockResolvedValue(silence);
  end = startBell();
  await after(0);
  expect(rings()).toBe(1);
  await after(0.1);
  await after(0.1);
  await after(0.1);
  // A failed try is repeated after 3 seconds, and 0.1 minutes are 6, so the first jump brings the
  // second ring. The next two stay within the 180 seconds.
  expect(rings()).toBe(2);
});
