import { expect, test } from 'vitest';
import { byQueueOrder } from './queueOrder';

test('entries without a number go first, by their time, then the others by number', () => {
  const entries = [
    { queueSeq: 2, enqueuedAt: '2026-07-01T01:00:00.000Z' },
    { enqueuedAt: 'no time' },
    { enqueuedAt: '2026-07-01T10:00:00.000Z' },
    { queueSeq: 1, enqueuedAt: '2026-07-01T12:00:00.000Z' },
    { enqueuedAt: '2026-07-01T09:00:00.000Z' },
  ];
  const [second, untimed, ten, first, nine] = entries;
  expect([...entries].sort(byQueueOrder)).toEqual([nine, ten, untimed, first, second]);
});
