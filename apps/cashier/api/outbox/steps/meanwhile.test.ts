import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { newRole, users } from '../../../../server/src/core/identity';
import { shifts } from '../../../../server/src/shift/shiftRows';
import { startTillServer } from '../../../testing/startTillServer';
import { openShop, type Shop } from '../shop.fixture';
import { kindRows } from './kindRows.fixture';
import { furnish, type Place } from './place.fixture';
import { promiseRows } from './promiseRows.fixture';

const server = await startTillServer();

const rows: Record<string, [write: (place: Place) => object, count: (place: Place) => unknown]> = {
  ...kindRows,
  ...promiseRows,
} as never;

/** These can wait for whoever holds the right by now. */
const SET_UP = /^(item|area|set.*Schedule|.*Availability|.*Bundle|createStaff|resetStaff|serviceStaff)/;
/** They are about the shift itself. */
const SHIFTS = ['openShift', 'closeShift'];

/** The evening after: the drawer was counted, the next shift runs, and nobody has the rights that they had. */
function goOn(shop: Shop, { db, shiftId, cashierId, managerId }: Place): void {
  const now = new Date().toISOString();
  db.update(shifts, shiftId, { closed_at: now, counted_cash: 0, closed_by_user_id: managerId });
  shop.openShift();
  db.update(users, cashierId, newRole(db.get(users, cashierId), 'kitchen', now));
  db.update(users, managerId, { role: 'waiter', archived_at: now });
}

const happened = Object.keys(rows).filter((kind) => !SET_UP.test(kind) && !SHIFTS.includes(kind));

test.each(happened)('%s is taken after the shop has gone on', async (kind) => {
  const shop = await openShop(server);
  const place = await furnish(shop);
  const [write, count] = rows[kind]!;
  const fields = await write(place);
  const clientCreatedAt = new Date().toISOString();
  const entry = { kind, clientEventId: randomUUID(), enqueuedAt: clientCreatedAt, clientCreatedAt };
  await place.till.enqueue({ ...entry, authoredOffline: true, ...fields } as never);
  await new Promise((done) => setTimeout(done, 2));
  goOn(shop, place);
  await place.till.drain();
  expect(place.till.loadLists()).toEqual({ queue: [], quarantine: [] });
  expect(count(place)).toBe(1);
});
