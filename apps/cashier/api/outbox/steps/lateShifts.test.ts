import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { outlets } from '../../../../server/src/outlet/outlets';
import { shiftDevices, shifts } from '../../../../server/src/shift/shiftRows';
import { startTillServer } from '../../../testing/startTillServer';
import { anOpenShift } from '../bodies.fixture';
import type { OutboxEntry } from '../queue/entry';
import { openShop, type Shop } from '../shop.fixture';

const server = await startTillServer();

const HOUR = 3_600_000;
const hoursAgo = (hours: number) => new Date(Date.now() - hours * HOUR).toISOString();
const at = (hours: number) => ({
  clientEventId: randomUUID(),
  enqueuedAt: hoursAgo(hours),
  clientCreatedAt: hoursAgo(hours),
});

/** An evening without a connection: opened with 200.000, sold three times, ice for 5.000, counted. */
function anEvening(shop: Shop): OutboxEntry[] {
  const { deviceId: device_id, outletId: outlet_id, cashierId } = shop;
  const shiftId = 'shift-local-1';
  const body = anOpenShift({ outlet_id, device_id, cashier_user_id: cashierId, opening_float: 200_000 });
  const sale = (hours: number) => ({ ...shop.aSale({ client_created_at: hoursAgo(hours) }), ...at(hours) });
  const ice = { movementType: 'pay_out', amountMinor: 5_000, reason: 'Es', actorUserId: cashierId } as const;
  return [
    { kind: 'openShift', ...at(20), localShiftId: shiftId, body },
    sale(19),
    sale(18),
    { kind: 'tillMovement', ...at(17), shiftId, ...ice, deviceId: device_id },
    sale(16),
    { kind: 'closeShift', ...at(15), shiftId, countedCash: 225_000, closedByUserId: cashierId },
  ];
}

const evening = { opening_float: 200_000, counted_cash: 225_000, expected_cash: 225_000 };

test('an evening that arrives while another till works is a shift of its own', async () => {
  const shop = await openShop(server);
  const [today] = shop.db.list(shifts);
  const till = await shop.startTill();
  for (const entry of anEvening(shop)) await till.enqueue(entry);
  await till.drain();
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  expect(shop.db.list(shifts, { opening_float: 200_000 })).toMatchObject([evening]);
  expect(shop.db.get(shifts, today!.id)).toEqual(today);
});

test.each([1, 3, 5])('a count holds though the server ends the shift after %i writes', async (sent) => {
  const shop = await openShop(server);
  for (const { id } of shop.db.list(shifts)) shop.db.remove(shifts, id);
  shop.db.update(outlets, shop.outletId, { closes_at: '22:00', utc_offset_min: 420 });
  const till = await shop.startTill();
  const all = anEvening(shop);
  for (const entry of all.slice(0, sent)) await till.enqueue(entry);
  await till.drain();
  server.timer.run(new Date(Date.now() + 24 * HOUR).toISOString());
  expect(shop.db.list(shifts)).toMatchObject([{ counted_cash: null, closed_at: expect.any(String) }]);
  for (const entry of all.slice(sent)) await till.enqueue(entry);
  await till.drain();
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  expect(shop.db.list(shifts)).toMatchObject([{ ...evening, cash_count_skipped: false }]);
});

test('what was sold after the internet went is in the shift that was counted at night', async () => {
  const shop = await openShop(server);
  const { db, deviceId: device_id, cashierId } = shop;
  const shift = db.first(shifts, {})!;
  db.insert(shiftDevices, { shift_id: shift.id, device_id, joined_at: hoursAgo(12) });
  db.update(shifts, shift.id, { opened_at: hoursAgo(12), closed_at: hoursAgo(8), cash_count_skipped: true });
  const today = shop.openShift();
  const till = await shop.startTill();
  await till.enqueue({ ...shop.aSale({ client_created_at: hoursAgo(10) }), clientCreatedAt: hoursAgo(10) });
  await till.drain();
  server.timer.run();
  expect(db.get(shifts, shift.id)).toMatchObject({ expected_cash: 10_000, counted_cash: null });
  const close = { shiftId: shift.id, countedCash: 10_000, closedByUserId: cashierId };
  await till.enqueue({ kind: 'closeShift', ...at(9), ...close });
  await till.drain();
  const counted = { counted_cash: 10_000, expected_cash: 10_000, closed_at: expect.any(String) };
  expect([db.get(shifts, shift.id), db.get(shifts, today.id)]).toMatchObject([counted, { closed_at: null }]);
});
