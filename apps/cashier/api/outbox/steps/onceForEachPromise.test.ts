/*
 * Sends each kind of promise twice and expects one effect, then checks that writes which have
 * moved money wait in the queue while no shift is open. Such an entry must neither be refused nor
 * dropped, and goes through once a shift is there.
 */
import { expect, test } from 'vitest';
import { users } from '../../../../server/src/core/identity';
import { shifts } from '../../../../server/src/shift/shiftRows';
import { startTillServer } from '../../../testing/startTillServer';
import { openShop } from '../shop.fixture';
import { furnish, type Place, sendTwice } from './place.fixture';
import { aBooking, promiseRows } from './promiseRows.fixture';

const server = await startTillServer();
const at = '2026-03-20T03:00:00.000Z';

test.each(Object.keys(promiseRows) as (keyof typeof promiseRows)[])(
  '%s: a lost answer does no harm',
  async (kind) => {
    const place = await furnish(await openShop(server));
    if (/^(serviceStaff|resetStaff)/.test(kind)) place.db.update(users, place.cashierId, { role: 'manager' });
    const [write, count] = promiseRows[kind] as [(place: Place) => object, (place: Place) => unknown];
    await sendTwice(server, place, kind, await write(place));
    expect(count(place)).toBe(1);
  },
);

const payment = { method: 'cash', amount: 15_000 } as const;

test.each([
  ['serviceBookingCreate', (place: Place) => ({ body: { ...aBooking(place), payment } })],
  ['serviceBookingPay', promiseRows.serviceBookingPay[0]],
  [
    'staffPayout',
    (place: Place) => ({
      ...promiseRows.staffPayout[0](place),
      shiftId: place.shiftId,
      authoredOffline: true,
    }),
  ],
] as const)('%s: money that has moved waits until a shift is open', async (kind, write) => {
  const shop = await openShop(server);
  const place = await furnish(shop);
  const { till, db, shiftId } = place;
  // Built while the shift is still open; only then is the shift closed, so the entry reaches a
  // server without an open one.
  const fields = await write(place);
  db.update(shifts, shiftId, { closed_at: at, counted_cash: 0 });
  await till.enqueue({ kind, ...shop.written(), ...fields } as never);
  await till.drain();
  // Still queued and not in quarantine, so nobody has to take it back by hand.
  expect(till.loadLists()).toMatchObject({ queue: [{ kind }], quarantine: [] });
  shop.openShift();
  await till.drain();
  // The same entry now goes out unchanged, with nothing left behind in either list.
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
});
