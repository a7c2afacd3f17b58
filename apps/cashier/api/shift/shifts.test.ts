/*
 * Checks how a shift is opened, counted and closed when the server refuses, fails or its answer
 * gets lost. What matters is the difference between a refusal, which must reach the caller, and a
 * missing answer, after which the till goes on alone and queues its write. The faults are set on
 * the test server just before the call they are meant for.
 */
import { beforeEach, expect, test } from 'vitest';
import { outlets } from '../../../server/src/outlet/outlets';
import { shifts } from '../../../server/src/shift/shiftRows';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { startTillServer } from '../../testing/startTillServer';
import { getPairing } from '../device/pairing';
import { recordFetchOutcome } from '../online/onlineStatus';
import { drain } from '../outbox/drain';
import type { EntryOf } from '../outbox/queue/entry';
import { getLists } from '../outbox/queue/lists';
import { enqueue } from '../outbox/queue/queue';
import { newWrite } from '../write/newWrite';
import { closeShift } from './closeShift';
import { fetchXReport, fetchZReportSummary } from './shiftReports';
import { isLocalShiftId, openShift } from './shifts';

const server = await startTillServer();

let opened: Awaited<ReturnType<typeof openShop>>;
beforeEach(async () => {
  opened = await openShop(server);
  await signInWith(opened.person, '1234');
});

const open = (opening_float = 100_000) =>
  openShift({
    outlet_id: opened.shop.outlet.id,
    device_id: getPairing()!.deviceId,
    cashier_user_id: opened.person.id,
    opening_float,
  });
/**
 * Each call makes a new write. To send the same count again, a test has to pass the same object.
 */
const aCount = (shiftId: string, countedCash: number): EntryOf<'closeShift'> => ({
  kind: 'closeShift',
  ...newWrite(),
  shiftId,
  countedCash,
  closedByUserId: opened.person.id,
});

// The 409 of the last case comes from a portal and not from the server, so it must not pass for a
// refusal like the one in the next test.
test.each([
  ['the line is cut', { dropAnswer: true }],
  ['the server fails', { status: 503 }],
  ['a hotel answers instead', { portal: 409 }],
] as const)('when %s the shift opens on the device, as one write', async (_, fault) => {
  server.fail('/v1/shifts', fault, { times: 1 });
  const shift = await open();
  recordFetchOutcome(true);
  expect(isLocalShiftId(shift.id)).toBe(true);
  expect(getLists().queue.at(-1)).toMatchObject({ kind: 'openShift', localShiftId: shift.id });
});

test('a refusal of the server opens nothing', async () => {
  // Compared by length, so that entries queued by other means don't matter.
  const before = getLists().queue.length;
  await open();
  await expect(open()).rejects.toMatchObject({ status: 409, body: { error: 'shift_already_open' } });
  expect(getLists().queue).toHaveLength(before);
});

test('a shift that begins before the last count has arrived is another one, with its own float', async () => {
  const { id: shiftId } = await open();
  // Keeps the count in the queue, so the server still sees the first shift as open while the till
  // begins the next.
  const mend = server.fail(/close$/, { status: 503 });
  const count = { shiftId, closedByUserId: opened.person.id, countedCash: 100_000 };
  await enqueue({ kind: 'closeShift', ...newWrite(), ...count, isEndOfDay: false });
  expect(isLocalShiftId((await open(250_000)).id)).toBe(true);
  mend();
  await drain({ sendWhileOffline: true });
  // Sorted by opening time: the first shift is closed with its count, and the second kept its own
  // 250,000 instead of joining the first.
  const floats = opened.shop.db.list(shifts, {}, { order: 'opened_at' });
  expect(floats).toMatchObject([
    { id: shiftId, counted_cash: 100_000 },
    { opening_float: 250_000, closed_at: null },
  ]);
});

test('a count whose answer was lost is the same count when it is sent again', async () => {
  const { id } = await open();
  const count = aCount(id, 90_000);
  // 90,000 counted against 100,000 is a variance of 10,000, which at a threshold of 10,000 already
  // needs an override. Raised to 20,000, it lets the same count through.
  opened.shop.db.update(outlets, opened.shop.outlet.id, { variance_threshold_minor: 10_000 });
  await expect(closeShift(count)).rejects.toMatchObject({ kind: 'variance_requires_override' });
  opened.shop.db.update(outlets, opened.shop.outlet.id, { variance_threshold_minor: 20_000 });
  // The server closes the shift but its answer is lost. The repeat gets the result of that close,
  // whereas a new count of 100,000 is refused and the report keeps 90,000.
  server.fail(/close$/, { dropAnswer: true }, { times: 1 });
  await expect(closeShift(count)).rejects.toMatchObject({ noAnswer: true });
  expect(await closeShift(count)).toMatchObject({ variance: -10_000 });
  await expect(closeShift(aCount(id, 100_000))).rejects.toMatchObject({ kind: 'shift_already_closed' });
  expect(await fetchZReportSummary(id)).toMatchObject({ expected_cash: 100_000, counted_cash: 90_000 });
});

test('the last report of a running shift stands in for a server that fails, not for one that refuses', async () => {
  const { id } = await open();
  const fresh = await fetchXReport(id);
  expect(fresh).toMatchObject({ isCopy: false, report: { expected_cash: 100_000 } });
  // A 500 says nothing about the shift, so the last report comes back marked as a copy. After the
  // close the 409 is passed on, and no copy takes its place.
  server.fail(/x-report$/, { status: 500 }, { times: 1 });
  expect(await fetchXReport(id)).toMatchObject({ isCopy: true, report: fresh.report });
  await closeShift(aCount(id, 100_000));
  await expect(fetchXReport(id)).rejects.toMatchObject({ status: 409 });
});
