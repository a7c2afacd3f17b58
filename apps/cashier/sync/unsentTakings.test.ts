/*
 * Checks that the sum of unsent takings counts a collected deposit and leaves out one that was
 * handed back.
 */
import { expect, test } from 'vitest';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { unsentTakings } from './unsentTakings';

const collected = (amountMinor: number, body: object) =>
  ({ kind: 'titipanCollect', clientEventId: `${amountMinor}`, amountMinor, body }) as OutboxEntry;

test('money that went back to a customer with their laundry is no taking', () => {
  // Both entries are of a kind that counts, so the kind alone would give 26,000. The 5,000 with
  // hand_back_minor has to drop out, which leaves 21,000.
  const entries = [
    collected(21_000, { payment: { method: 'cash', amount: 21_000 } }),
    collected(5_000, { payment: { method: 'cash', amount: 0 }, hand_back_minor: 5_000 }),
  ];
  const cards = entries.map((entry) => ({
    kind: 'entry' as const,
    key: entry.clientEventId,
    lane: 'waiting' as const,
    entry,
  }));
  expect(unsentTakings([{ id: 'waiting', count: 2, cards }])).toBe(21_000);
});
