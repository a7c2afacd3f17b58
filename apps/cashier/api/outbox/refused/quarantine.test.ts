import type { NewOrder } from '@meradin/wire/bills/orders';
import type { TitipanBlock } from '@meradin/wire/titipan/titipanBlock';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { aLine, anOrder } from '../../../../server/src/testing/bills';
import { aCloseBody, anEventBody, aStopInClose } from '../bodies.fixture';
import { aNote, aSale, idsOf, startOutbox } from '../outbox.fixture';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { agesOutOfQuarantine } from '../queue/kinds';

const now = Date.parse('2027-03-01T05:00:00.000Z');
const DAY_MS = 86_400_000;
const daysAgo = (days: number) => new Date(now - days * DAY_MS).toISOString();
let outbox: Awaited<ReturnType<typeof startOutbox>>;

beforeEach(async () => {
  vi.useFakeTimers({ now, toFake: ['Date'] });
  outbox = await startOutbox();
  outbox.setActiveTenant('A');
});
afterEach(() => vi.useRealTimers());

const own = (entry: OutboxEntry, more: Partial<OutboxEntry> = {}) =>
  ({ tenantId: 'A', lastError: 'refused', parkedAt: daysAgo(1), ...entry, ...more }) as OutboxEntry;

const aPhoto = (clientEventId: string, parent: string): EntryOf<'receiptPhoto'> => ({
  kind: 'receiptPhoto',
  clientEventId,
  enqueuedAt: daysAgo(1),
  fileUri: `files/${clientEventId}.jpg`,
  mimeType: 'image/jpeg',
  target: { kind: 'expense', clientEventId: parent },
  attempts: 4,
  nextAttemptAt: daysAgo(-1),
});

test('a refused write goes back into its old place; one whose id another write uses stays', async () => {
  outbox.editLists(() => ({
    queue: [own(aSale('taken')), own(aSale('double')), own(aPhoto('waiting', 'x'))],
    quarantine: [
      own({ ...aNote('first'), queueSeq: 3 }),
      own(aNote('taken')),
      own(aSale('double')),
      own(aSale('revoked'), { lastError: 'api /v1/sales: 403 [device_revoked]' }),
      own(aSale('foreign'), { tenantId: 'B' }),
    ],
  }));
  expect(await outbox.requeueQuarantine('taken')).toBe(false);
  expect(await outbox.requeueOwnQuarantine('foreign')).toBe(false);
  expect(await outbox.requeueAllOwnQuarantine()).toBe(1);

  const { queue, quarantine } = outbox.loadLists();
  expect(idsOf(queue)).toEqual(['taken', 'double', 'waiting', 'first']);
  expect(queue.at(-1)).toEqual({ ...aNote('first'), tenantId: 'A', queueSeq: 3 });
  expect(queue[2]).not.toHaveProperty('nextAttemptAt');
  expect(idsOf(quarantine)).toEqual(['taken', 'revoked', 'foreign']);
});

test('clearing takes one entry for each reference, its photo too, and nothing of another business', async () => {
  const expense: OutboxEntry = {
    kind: 'expense',
    clientEventId: 'expense',
    enqueuedAt: daysAgo(1),
    outletId: 'outlet-1',
    category: 'other',
    amountMinor: 1000,
    note: '',
    paymentSource: 'cash_outside',
    actorUserId: 'user-1',
  };
  outbox.editLists(() => ({
    queue: [own(aPhoto('its photo', 'expense'))],
    quarantine: [
      own(expense),
      own(aNote('expense')),
      own(aNote('foreign'), { tenantId: 'B' }),
      own(aPhoto('other photo', 'x')),
    ],
  }));
  expect(await outbox.clearOwnQuarantine([expense, aNote('foreign'), expense])).toBe(1);
  expect(idsOf(outbox.loadLists().queue)).toEqual([]);
  expect(outbox.loadLists().quarantine.map(({ kind, clientEventId }) => `${kind} ${clientEventId}`)).toEqual([
    'addOrderNote expense',
    'addOrderNote foreign',
    'receiptPhoto other photo',
  ]);
});

async function serverSays(time: number) {
  const { noteServerClock } = await import('../../http/serverClock');
  noteServerClock(new Response(null, { headers: { 'X-Server-Time': new Date(time).toISOString() } }));
}

test('old refusals are forgotten by the server’s clock only, and never what is a promise or money taken', async () => {
  const punch: OutboxEntry = {
    kind: 'attendancePunch',
    clientEventId: 'punch',
    enqueuedAt: daysAgo(200),
    fileUri: 'files/face.jpg',
    mimeType: 'image/jpeg',
    outletId: 'outlet-1',
    deviceId: 'device-1',
    route: 'punch',
  };
  const before = [
    own(aNote('old'), { parkedAt: daysAgo(91) }),
    own(aNote('young'), { parkedAt: daysAgo(89) }),
    own(aNote('undated'), { parkedAt: 'yesterday' }),
    own(aNote('from a clock at its start'), { parkedAt: '1970-01-01T00:04:00.000Z' }),
    own(aNote('from a clock far ahead'), { parkedAt: '2030-01-01T00:00:00.000Z' }),
    own(aNote('foreign'), { parkedAt: daysAgo(91), tenantId: 'B' }),
    own(aSale('sale'), { parkedAt: daysAgo(999) }),
    own(punch, { parkedAt: daysAgo(31) }),
  ];
  outbox.editLists(() => ({ quarantine: before }));

  // The tablet's clock has jumped ahead.
  vi.setSystemTime('2030-06-01T00:00:00.000Z');
  expect(await outbox.purgeOldQuarantineEntries()).toEqual({ removed: 0, removedKinds: [] });
  await serverSays(now);
  expect(await outbox.purgeOldQuarantineEntries()).toEqual({ removed: 1, removedKinds: ['addOrderNote'] });

  const { quarantine } = outbox.loadLists();
  expect(idsOf(quarantine)).toEqual(idsOf(before.slice(1)));
  expect(quarantine.slice(2, 4).map(({ parkedAt }) => parkedAt)).toEqual([daysAgo(0), daysAgo(0)]);
  expect(quarantine.at(-1)).not.toHaveProperty('fileUri');
  expect(outbox.parked(aNote('new'), 'refused').parkedAt).toBe(daysAgo(0));
});

const anOpening = (more: Partial<NewOrder>): OutboxEntry => ({
  kind: 'openTab',
  clientEventId: 'a',
  enqueuedAt: daysAgo(1),
  localOrderId: 'tab-local-1',
  localOrderNumber: 'B-1',
  body: anOrder('outlet-1', more),
});
const aDropOff: TitipanBlock = {
  device_id: 'till',
  nota_letter: 'A',
  nota_seq: 1,
  bags: 3,
  pay_timing: 'pickup',
  customer_name: 'Bu Rina',
  ready_at: daysAgo(0),
};
const aPackageUse = { content_item_id: 'massage', client_event_id: 'use', used_at: daysAgo(1) };

test.each<[string, OutboxEntry, boolean]>([
  ['a note', aNote('a'), true],
  ['a write with a receipt number', { ...aNote('a'), notaNumber: 'N-12' }, false],
  ['a write of a revoked device', { ...aNote('a'), lastError: '403 [device_revoked]' }, false],
  ['a kind of a newer version', { ...aNote('a'), kind: 'tomorrow' } as unknown as OutboxEntry, false],
  ['a bill', anOpening({}), true],
  ['a bill that a package pays', anOpening({ lines: [aLine({ paket_use: aPackageUse })] }), false],
  ['goods that a customer has left', anOpening({ titipan: aDropOff }), false],
])('%s ages: %#', (_, entry, ages) => {
  expect(agesOutOfQuarantine(entry)).toBe(ages);
});

test('a missed rental takes its own writes along and sends the rest of its bill again', async () => {
  const close: EntryOf<'closeAndPay'> = {
    kind: 'closeAndPay',
    clientEventId: 'close',
    enqueuedAt: daysAgo(1),
    localOrderId: 'tab-local-1',
    body: aCloseBody('close', { rental_stops: [aStopInClose('stop')] }),
  };
  const event = (clientEventId: string, sessionId: string): OutboxEntry => ({
    kind: 'rentalEvent',
    clientEventId,
    enqueuedAt: daysAgo(1),
    sessionId,
    body: anEventBody('pause'),
  });
  outbox.editLists(() => ({
    queue: [event('queued', 'session-1'), event('other session', 'session-2')],
    quarantine: [event('refused', 'session-1'), own(close), own(aNote('other bill'))],
  }));
  const recorded = { sessionId: 'session-1', fromOrderId: 'tab-local-1', toOrderId: 'order-7' };
  expect(await outbox.settleRecordedMissed(recorded)).toEqual({ cleared: 1, requeued: 1 });

  const { queue, quarantine } = outbox.loadLists();
  expect(idsOf(queue)).toEqual(['other session', 'close']);
  expect(queue[1]).toMatchObject({ localOrderId: 'order-7', body: { rental_stops: [] } });
  expect(idsOf(quarantine)).toEqual(['other bill']);
});
