import { expect, test, vi } from 'vitest';
import { aLine } from '../../../../server/src/testing/bills';
import type { EntryOf } from '../queue/entry';
import { enqueue } from '../queue/queue';
import { type KitchenPrintState, slots } from '../slots';
import { checkUnsyncedOnce } from './unsyncedRounds';

const now = Date.parse('2026-07-01T12:00:00.000Z');
const ago = (seconds: number) => new Date(now - seconds * 1000).toISOString();

const state = (seconds: number, more: Partial<KitchenPrintState> = {}): KitchenPrintState => ({
  state: 'pending',
  since: ago(seconds),
  liveAttemptEnded: true,
  ...more,
});
const ticket = {
  orderId: 'order-1',
  tableLabel: 'MEJA 4',
  clientCreatedAt: ago(60),
  offline: false,
  lines: [],
};
const round = (clientEventId: string): EntryOf<'addLines'> => ({
  kind: 'addLines',
  clientEventId,
  enqueuedAt: ago(60),
  localOrderId: 'order-1',
  lines: [aLine({ open_name: clientEventId })],
});

test('prints what the kitchen would wait for in vain, and forgets what is done', async () => {
  for (const id of ['stuck', 'fresh', 'live']) await enqueue(round(id));
  const printed = vi.fn(async () => null);
  const forgotten = vi.fn(async () => {});
  Object.assign(slots, {
    canPrintRounds: async () => true,
    printOwedRound: printed,
    deletePrintStates: forgotten,
    listPrintStates: async () => ({
      stuck: state(25),
      fresh: state(15),
      live: state(25, { liveAttemptEnded: false }),
      sent: state(25, { ticket }),
      lost: state(5),
      old: state(7_200, { state: 'printed' }),
      recent: state(60, { state: 'printed' }),
    }),
  });

  expect(await checkUnsyncedOnce(now)).toBe(2);
  expect(printed.mock.calls).toMatchObject([
    ['stuck', undefined, { orderId: 'order-1', fallbackLines: round('stuck').lines }, { offline: true }],
    ['sent', { lines: [] }, { orderId: 'order-1', fallbackTableLabel: 'MEJA 4' }, { offline: false }],
  ]);
  expect(forgotten.mock.calls).toEqual([[['lost', 'old']]]);
});
