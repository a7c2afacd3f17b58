import { beforeEach, expect, test } from 'vitest';
import { aNote, idsOf, startOutbox } from '../outbox.fixture';
import type { EntryOf } from './entry';
import { isUndoable } from './undoable';

let outbox: Awaited<ReturnType<typeof startOutbox>>;
beforeEach(async () => {
  outbox = await startOutbox();
});

const move = (clientEventId: string, orderId: string, to: 'started' | 'ready'): EntryOf<'titipanStatus'> => ({
  kind: 'titipanStatus',
  clientEventId,
  orderId,
  to,
  enqueuedAt: '2026-03-20T03:00:00.000Z',
  notBefore: Date.now() + 8_000,
});

test('a write may be taken back until its time comes, or something else is done with the same order', async () => {
  const { enqueue, loadLists } = outbox;
  await enqueue(move('a', 'order-1', 'started'));
  await enqueue(move('b', 'order-2', 'ready'));
  await enqueue(aNote('note'));
  const undoable = () => idsOf(loadLists().queue.filter((entry) => isUndoable(entry)));
  expect(undoable()).toEqual(['a', 'b']);
  await enqueue(move('c', 'order-1', 'ready'));
  expect(undoable()).toEqual(['b', 'c']);
});

test.each([
  [8_000, true],
  [-1, false],
  // The clock was set back an hour.
  [3_600_000, false],
])('a time %i ms ahead: %s', (ahead, undoable) => {
  const now = Date.now();
  expect(isUndoable({ notBefore: now + ahead }, now)).toBe(undoable);
});
