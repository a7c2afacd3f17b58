/*
 * Runs the side uploads against a till server and checks both ends: the lists on the device and
 * the rows in the shop's database. Each test gets a new shop, whose pairing is stored before the
 * till starts, because punches are matched with the paired business. Helpers keep a picture and
 * enqueue its entry, and the tests then call the uploads directly or let a drain set them off.
 * Failures are arranged on the server for a fixed number of requests.
 */
import { randomUUID } from 'node:crypto';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { employees, punches, staffReports } from '../../../../server/src/hr/rows';
import { receiptPhotos } from '../../../../server/src/payment/receiptPhotos';
import { expenses } from '../../../../server/src/shift/expenses';
import { secureStore } from '../../../platform/storage/secureStore';
import { startTillServer } from '../../../testing/startTillServer';
import { DEVICE_PAIRING_KEY } from '../../storage/keys';
import type { EntryFields, EntryOf } from '../queue/entry';
import { openShop, type Shop } from '../shop.fixture';

const server = await startTillServer();
let shop: Shop;
let till: Awaited<ReturnType<typeof startTill>>;
beforeEach(async () => {
  shop = await openShop(server);
  const { deviceId, tenantId, outletId, deviceToken: token } = shop;
  await secureStore.set(DEVICE_PAIRING_KEY, JSON.stringify({ deviceId, tenantId, outletId, token }));
  till = await startTill();
});
// Some tests fake `Date` or `performance`, which must not reach the next one.
afterEach(() => vi.useRealTimers());

/**
 * The pairing is read from `secureStore` here, so it has to be written before this call; without
 * it `isMine` would turn the punches away.
 */
async function startTill() {
  const outbox = await shop.startTill();
  const [files, photos, attendance, live, side, pairing, uploaded] = await Promise.all([
    import('./attachedFiles'),
    import('./receiptPhotos'),
    import('./attendance'),
    import('../../hr/liveAttempts'),
    import('./startSideUploads'),
    import('../../device/pairing'),
    import('../../payment/uploadedReceiptPhotos'),
  ]);
  await pairing.loadPairing();
  return { ...outbox, ...files, ...photos, ...attendance, ...live, ...side, ...uploaded };
}

const png = { uri: 'data:image/png;base64,iVBORw0KGgo=', mimeType: 'image/png' };

const anExpense = (more: Partial<EntryOf<'expense'>> = {}): EntryOf<'expense'> => ({
  kind: 'expense',
  ...shop.written(),
  outletId: shop.outletId,
  category: 'bahan',
  amountMinor: 5_000,
  note: '',
  paymentSource: 'bank',
  actorUserId: '',
  ...more,
});

/**
 * The picture is kept first, because the entry needs the `fileUri` that this gives. The target
 * carries only the client id, so the photo is tied to its expense without a server id.
 */
async function takePhoto(clientEventId: string) {
  const kept = await till.receiptPhotoFiles.keep(png);
  const target = { kind: 'expense', clientEventId } as const;
  await till.enqueue({ kind: 'receiptPhoto', ...shop.written(), ...kept, target });
  return target;
}

/**
 * `more` is spread last, so a test can change the route or blank out the picture and the kind of
 * punch.
 */
async function clockIn(more: Partial<EntryFields['attendancePunch']> = {}) {
  const kept = await till.attendanceFiles.keep(png);
  const { outletId, deviceId } = shop;
  const punch = { route: 'punch', punchKind: 'in', surface: 'till', outletId, deviceId } as const;
  await till.enqueue({ kind: 'attendancePunch', ...shop.written(), ...kept, ...punch, ...more });
}

test('a photo follows its expense: into the queue, into the quarantine, to the server', async () => {
  // The empty category is what gets this expense refused in the drain below.
  const expense = anExpense({ category: '' });
  await till.enqueue(expense);
  const target = await takePhoto(expense.clientEventId);
  await till.uploadReceiptPhotosNow();
  // The expense is still queued, so the photo waits: both entries remain.
  expect(till.loadLists().queue).toHaveLength(2);

  await till.drain();
  await till.uploadReceiptPhotosNow();
  // The drain parks the expense, and the next photo run parks the photo behind it with the marked
  // error.
  expect(till.loadLists()).toMatchObject({
    queue: [],
    quarantine: [{ kind: 'expense' }, { lastError: expect.stringMatching(/^receipt_photo_parent_parked: /) }],
  });

  await till.requeueQuarantine(expense.clientEventId);
  // The category is filled in, or the next drain would refuse the expense again.
  till.editLists(({ queue }) => ({
    queue: queue.map((entry) => (entry.kind === 'expense' ? { ...entry, category: 'bahan' } : entry)),
  }));
  // Subscribed before the drain, whose end then starts the photo run. By that time the expense has
  // left the quarantine, so the photo is requeued and sent in the same run.
  const stop = till.startSideUploads();
  await till.drain();
  // Nothing hands back the promise of an upload started by the drain's end, so the lists are
  // polled.
  await vi.waitFor(() => expect(till.loadLists()).toEqual({ queue: [], quarantine: [] }));
  stop();
  const [booked] = shop.db.list(expenses);
  expect(shop.db.list(receiptPhotos)).toMatchObject([{ expense_id: booked!.id, type: 'image/png' }]);
  expect(till.wasReceiptPhotoUploaded(target)).toBe(true);
});

test('a photo waits longer after each failure, is sent once, and is set apart when its picture is gone', async () => {
  const expense = anExpense();
  await till.enqueue(expense);
  await till.drain();
  await takePhoto(expense.clientEventId);
  // Only the date is faked. The upload's own timers and the requests keep running in real time.
  vi.useFakeTimers({ toFake: ['Date'] });
  const waits: number[] = [];
  // Two answers of 503 and one dropped answer make the three failed tries of the loop.
  server.fail(/attachments/, { status: 503 }, { times: 2 });
  server.fail(/attachments/, { dropAnswer: true }, { times: 1 });
  for (let i = 0; i < 3; i++) {
    await till.uploadReceiptPhotosNow();
    // The second call comes at the same moment and must send nothing. If it did, `attempts` would
    // rise twice in a round and the waits would skip a step.
    await till.uploadReceiptPhotosNow();
    const [photo] = till.loadLists().queue as EntryOf<'receiptPhoto'>[];
    waits.push(Date.parse(photo!.nextAttemptAt!) - Date.now());
    // Set to exactly the retry time, which already counts as due, since `isDue` only turns away
    // times later than now.
    vi.setSystemTime(Date.parse(photo!.nextAttemptAt!));
  }
  // 30,000 ms doubled for each earlier failure: times 1, 2 and 4.
  expect(waits).toEqual([30_000, 60_000, 120_000]);
  await till.resetReceiptPhotoBackoff();
  // One row, although the upload was repeated after its answer was lost.
  expect([till.loadLists().queue, shop.db.list(receiptPhotos)]).toMatchObject([[], [{}]]);

  await takePhoto(expense.clientEventId);
  const [photo] = till.loadLists().queue as EntryOf<'receiptPhoto'>[];
  // Without its file the form can't be built, so the photo is parked at once instead of being
  // tried again.
  await till.receiptPhotoFiles.remove(photo!.fileUri);
  await till.uploadReceiptPhotosNow();
  expect(till.loadLists().quarantine).toMatchObject([{ lastError: expect.stringContaining('is gone') }]);
});

test('clock-ins are sent with the bearer of the till, and make way for who stands at the camera', async () => {
  // Fakes the clock that measures the gap between sends, so that advancing it by 3,000 ms spares a
  // real wait.
  vi.useFakeTimers({ toFake: ['performance'] });
  // No user is signed in, and the punch must still get through.
  till.setToken(null);
  // While this attempt runs the upload stops before sending, so the punch stays pending.
  const endAttempt = till.beginLiveAttempt();
  await clockIn();
  await till.uploadAttendanceNow();
  expect(await till.attendanceCounts()).toEqual({ pending: 1, refused: 0 });
  endAttempt();
  server.fail(/attendance/, { portal: 200 }, { times: 2 });
  await till.uploadAttendanceNow();
  expect(await till.attendanceCounts()).toEqual({ pending: 1, refused: 0 });
  server.fail(/attendance/, { dropAnswer: true }, { times: 1 });
  vi.advanceTimersByTime(3_000);
  // The failed try has put the punch off by the real date, which isn't faked here, so advancing
  // the clock wouldn't make it due. The reset does.
  await till.resetAttendanceBackoff();
  // A single dropped answer doesn't hold the punch back: this one run empties the queue, and the
  // server has one punch.
  expect(till.loadLists()).toEqual({ queue: [], quarantine: [] });
  expect(shop.db.list(punches)).toMatchObject([{ device_id: shop.deviceId, kind: 'in', queued: true }]);

  // Its picture is gone, and the hours aren't.
  await clockIn({ fileUri: 'file:///gone.jpg', punchKind: 'out' });
  vi.advanceTimersByTime(3_000);
  await till.uploadAttendanceNow();
  // A punch goes without its picture, where a receipt photo would be parked.
  expect(shop.db.list(punches)).toMatchObject([{}, { kind: 'out', has_photo: false }]);
});

test('a refused punch counts until someone has seen it; a report needs no picture', async () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const news: unknown[] = [];
  till.subscribe(({ attendanceQuarantined }) => news.push(attendanceQuarantined));
  // A punch that doesn't say which kind it is gets refused.
  await clockIn({ punchKind: undefined });
  await till.uploadAttendanceNow();
  vi.advanceTimersByTime(3_000);
  const { id: employeeId } = shop.db.insert(employees, { name: 'Rani', outlet_ids: [shop.outletId] });
  const report = { kind: 'attendance', employeeId, note: ' Gelap ' } as const;
  await clockIn({ route: 'report', report, fileUri: undefined });
  await till.uploadAttendanceNow();
  // The refused punch has no `seenAt` yet, so it counts.
  expect(await till.attendanceCounts()).toEqual({ pending: 0, refused: 1 });
  // `settleUpload` passes this number along with the edit that parks the punch. Other edits may be
  // announced too, so it only has to be among the news.
  expect(news).toContain(1);
  expect(shop.db.list(staffReports)).toMatchObject([{ note: 'Gelap', employee_id: employeeId }]);
});

test('no till sends what was taken in another business', async () => {
  // `isMine` passes over the entry, so it is neither sent nor refused and stays in the queue.
  await clockIn({ tenantId: randomUUID() } as never);
  await till.uploadAttendanceNow();
  expect(till.loadLists().queue).toHaveLength(1);
});
