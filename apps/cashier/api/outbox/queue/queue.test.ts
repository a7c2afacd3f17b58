/*
 * Checks what happens to a write between its admission and its sending. The first tests look at
 * what admission adds to an entry or hides in it, such as its number, its business and the sealing
 * of PINs, and at what is left when the device can't store it. The later ones take writes back or
 * replace a local id with the server's, and follow the effect on other entries. Each test starts
 * its own outbox and reads the result from its lists or its disk.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { createPowerCutStore } from '../../../platform/storage/powerCutStore';
import { aCloseBody, aSaleBody, aStopInClose } from '../bodies.fixture';
import { aNote, aSale, idsOf, startOutbox } from '../outbox.fixture';
import type { EntryOf, NewOutboxEntry } from './entry';

afterEach(() => vi.restoreAllMocks());

/**
 * `localOrderId` is what a later note names as its order, and by that the note finds the business
 * of its bill.
 */
const anOpenTab = (clientEventId: string, localOrderId: string): EntryOf<'openTab'> => ({
  kind: 'openTab',
  clientEventId,
  enqueuedAt: '2026-07-01T02:00:00.000Z',
  localOrderId,
  localOrderNumber: 'B-1',
  body: { client_event_id: clientEventId, outlet_id: 'outlet-1', lines: [] },
});

test('a write gets the number after the highest, in the quarantine too, and is taken over once', async () => {
  const { editLists, enqueue, loadLists } = await startOutbox();
  // The queue is empty, but the 7 in the quarantine counts: `a` gets 8 and `b` gets 9.
  editLists(() => ({ quarantine: [{ ...aSale('refused'), queueSeq: 7 }] }));
  // The second `a` comes while the first is still being admitted. It adds no entry and uses up no
  // number.
  await Promise.all([enqueue(aSale('a')), enqueue(aSale('a')), enqueue(aNote('b'))]);
  expect(loadLists().queue).toMatchObject([
    { clientEventId: 'a', queueSeq: 8 },
    { clientEventId: 'b', queueSeq: 9 },
  ]);
  // The same id with another kind is no repeat. Taking it for one would silently drop the note.
  await expect(enqueue(aNote('a'))).rejects.toThrow('names another write');

  // Writing a refused entry again moves it behind the others in the queue, so that it doesn't
  // stand in both lists.
  await enqueue(aSale('refused'));
  expect(idsOf(loadLists().queue)).toEqual(['a', 'b', 'refused']);
  expect(loadLists().quarantine).toEqual([]);
});

test('promotions of a queued payment are marked', async () => {
  const { enqueue, loadLists } = await startOutbox();
  // Has no `queued` yet: admission adds it, within the body for a sale and on the entry itself for
  // a partial payment.
  const promo = { engine: '1', mode: 'offline' as const, promotions: [], lines: [], coupon_codes: [] };
  await enqueue({ ...aSale('a'), body: aSaleBody('a', { promo }) });
  await enqueue({
    kind: 'partialPayment',
    clientEventId: 'b',
    enqueuedAt: '2026-07-01T02:00:00.000Z',
    orderId: 'order-1',
    amountMinor: 1000,
    paymentMethod: 'cash',
    actorUserId: 'user-1',
    promo,
  });
  expect(loadLists().queue).toMatchObject([
    { body: { promo: { ...promo, queued: true } } },
    { promo: { queued: true } },
  ]);
});

/** The first that knows the business wins. */
test.each<
  [
    string,
    string | undefined,
    (write: NewOutboxEntry, outbox: Awaited<ReturnType<typeof startOutbox>>) => unknown,
  ]
>([
  ['the writer', 'own', (write) => Object.assign(write, { tenantId: 'own' })],
  [
    'its bill, which waits too',
    'parent',
    (_, { enqueue }) => enqueue({ ...anOpenTab('tab', 'tab-local-1'), tenantId: 'parent' }),
  ],
  [
    'the request that was tried first',
    'tried',
    async () => {
      const { noteRequestTenant } = await import('../../http/requestTenants');
      // The body carries the id `note`, the same as the write that is queued below.
      noteRequestTenant('{"client_event_id":"note"}', 'tried');
    },
  ],
  ['the workplace that is being left', 'left', (_, { beginSwitchHold }) => beginSwitchHold('left')],
  ['the till', 'active', () => {}],
  ['the till before it was signed out', 'active', (_, { setActiveTenant }) => setActiveTenant(null)],
])('the business comes from %s', async (_, expected, arrange) => {
  const outbox = await startOutbox();
  // Set in every case, so that an expected name other than `active` shows which source comes
  // before the till.
  outbox.setActiveTenant('active');
  // Only the second case queues the bill `tab-local-1`; in the others the note finds no bill to
  // take a business from.
  const write = aNote('note', 'tab-local-1');
  await arrange(write, outbox);
  await outbox.enqueue(write);
  // The last entry, since in the second case the bill stands before the note.
  expect(outbox.loadLists().queue.at(-1)?.tenantId).toBe(expected);
});

test('a write that the device can not keep is refused, not sent, and may be tried again', async () => {
  const power = createPowerCutStore();
  // A browser finds out later, when the write is in its memory already.
  let isSaved = true;
  power.store.commitsSaved = async () => isSaved;
  const { enqueue, loadLists } = await startOutbox(power);
  await enqueue(aSale('a'));

  // No write gets through, so the append throws before the list in memory has changed.
  power.cutAfter(0);
  await expect(enqueue(aSale('b'))).rejects.toThrow();
  expect(idsOf(loadLists().queue)).toEqual(['a']);
  power.restore();
  // Now the commit itself succeeds and only the later answer is bad: `b` has to be taken out of
  // the queue again.
  isSaved = false;
  await expect(enqueue(aSale('b'))).rejects.toThrow('could not save');
  expect(idsOf(loadLists().queue)).toEqual(['a']);
  isSaved = true;
  // The same id once more: neither failure may leave a trace that makes `b` look like a repeat.
  await enqueue(aSale('b'));
  expect(idsOf(loadLists().queue)).toEqual(['a', 'b']);
});

test('credentials are sealed before anything is stored', async () => {
  const { enqueue, power } = await startOutbox();
  await enqueue({
    kind: 'changeOwnPin',
    clientEventId: 'pin',
    enqueuedAt: '2026-07-01T02:00:00.000Z',
    currentPin: '482913',
    newPin: '775120',
    actorUserId: 'user-1',
  });
  // Searches the whole disk and not just the entry, so that a PIN in plain text under another key
  // would show too.
  expect(JSON.stringify([...power.disk])).not.toMatch(/482913|775120/);
});

test('what was written for a local record names the server’s, once that is known', async () => {
  const { cancelEntry, editLists, enqueue, loadLists, parked } = await startOutbox();
  await enqueue(aSale('sale'));
  await enqueue(aNote('queued', 'sale-local-sale'));
  editLists(() => ({ quarantine: [parked(aNote('refused', 'sale-local-sale'), 'no')] }));

  // The late answer to the sale, which was queued after the till had stopped waiting for it.
  const stitchPlaceholder = { from: 'sale-local-sale', to: 'order-9' };
  // Takes the sale back and renames its record in one call, in both lists. The second call finds
  // no sale and gives false.
  expect(await cancelEntry('sale', { stitchPlaceholder })).toBe(true);
  expect(await cancelEntry('sale', { stitchPlaceholder })).toBe(false);
  // A screen that hasn't heard of it yet.
  await enqueue(aNote('later', 'sale-local-sale'));

  const { queue, quarantine } = loadLists();
  // In order: the queued note, the later one, the refused one. The later one was written after the
  // rename, so the outbox must still know which id replaced the local one.
  expect([...queue, ...quarantine].map((entry) => 'orderId' in entry && entry.orderId)).toEqual([
    'order-9',
    'order-9',
    'order-9',
  ]);
});

test('a write is taken back only after the running drain, which leaves it unsent', async () => {
  const { cancelEntry, editLists, enqueue, isCancelling, isDrainAwaited, loadLists, trackDrain } =
    await startOutbox();
  for (const id of ['sending', 'next', 'other']) await enqueue(aSale(id));
  let answer = () => {};
  const sending = new Promise<void>((resolve) => {
    answer = resolve;
  });
  // This drain waits for `answer` and then removes `sending`, as if the server had taken it.
  trackDrain(
    sending.then(() =>
      editLists(({ queue }) => ({ queue: queue.filter((entry) => entry.clientEventId !== 'sending') })),
    ),
  );
  // Not awaited here, since the calls can't finish before the drain does. The third asks for an
  // `openTab`, but `other` is a sale, so it isn't marked.
  const cancelled = Promise.all([
    cancelEntry('sending'),
    cancelEntry('next'),
    cancelEntry('other', { kind: 'openTab' }),
  ]);
  expect(loadLists().queue.map(isCancelling)).toEqual([true, true, false]);
  expect(isDrainAwaited()).toBe(true);

  answer();
  // `sending` had left the queue by the end of the drain, so it was too late to take it back;
  // `next` was still there.
  expect(await cancelled).toEqual([false, true, false]);
  expect(idsOf(loadLists().queue)).toEqual(['other']);
  expect(loadLists().queue.map(isCancelling)).toEqual([false]);
});

test('a stop that is taken back leaves the close of its bill, and the kitchen forgets the round', async () => {
  const { cancelEntry, enqueue, loadLists, slots } = await startOutbox();
  const forgotten = vi.spyOn(slots, 'deletePrintStates');
  const enqueuedAt = '2026-07-01T02:00:00.000Z';
  await enqueue({
    kind: 'rentalStop',
    clientEventId: 'stop',
    enqueuedAt,
    sessionId: 'session-1',
    body: aStopInClose('stop'),
  });
  // The close carries a copy of the stop that is queued by itself. Taking back only the queued one
  // would let the close still send it; `other` has to stay.
  const stops = ['stop', 'other'].map((id) => aStopInClose(id));
  await enqueue({
    kind: 'closeAndPay',
    clientEventId: 'close',
    enqueuedAt,
    localOrderId: 'order-1',
    body: aCloseBody('close', { rental_stops: stops }),
  });
  await cancelEntry('stop');
  expect(loadLists().queue).toMatchObject([{ body: { rental_stops: [stops[1]] } }]);
  expect(forgotten).toHaveBeenCalledWith(['stop']);
});
