import type { KitchenState } from '@meradin/wire/bills/bills';
import { expect, test } from 'vitest';
import type { ActiveTab } from '../api/bills/tabsView';
import { aCartLine } from '../order/cartLine.fixture';
import { advanceableLineIds, explodeByBatch } from './boardCards';

const aBill = (more: Partial<ActiveTab> = {}) =>
  ({ id: 'bill', status: 'open', opened_at: '2026-03-01T10:00:00.000Z', ...more }) as ActiveTab;

/** Rounds that were sent minute by minute. */
const rounds = (...states: KitchenState[][]) =>
  states.flatMap((round, at) =>
    round.map((kitchenState, nth) =>
      aCartLine({
        serverLineId: `${at}${nth}`,
        kitchenState,
        batchId: `round ${at}`,
        batchSentAt: `2026-03-01T10:0${at}:00.000Z`,
      }),
    ),
  );

test.each<[string, KitchenState[][], string]>([
  ['two rounds that are differently far', [['ready'], ['pending']], 'siap 1/2, baru 2/2'],
  ['a round is as far as its slowest dish', [['ready', 'preparing', 'cancelled']], 'proses 1/1'],
  ['what waits for its course', [['held', 'ready']], 'baru 1/1'],
  ['guests who wait for their dessert', [['served'], ['preparing']], 'proses 2/2'],
  ['guests who have everything', [['served'], ['served']], 'tersaji'],
  ['a bill of which everything was cancelled', [['cancelled'], ['cancelled']], 'tersaji'],
  ['a bill without lines', [], 'tersaji'],
])('%s', (_, states, expected) => {
  const cards = explodeByBatch(aBill(), rounds(...states), true);
  const shown = cards.map(({ status, round }) => (round ? `${status} ${round.nth}/${round.of}` : status));
  expect(shown.join(', ')).toBe(expected);
});

test('without a display in the kitchen an open bill only waits for its payment', () => {
  expect(explodeByBatch(aBill(), rounds(['served'], ['pending']), false)).toMatchObject([
    { status: 'tersaji', lines: [{}, {}] },
  ]);
});

test('a paid order leaves with its last dish', () => {
  const paid = aBill({ status: 'closed' });
  expect(explodeByBatch(paid, rounds(['ready']), true)).toHaveLength(1);
  expect(explodeByBatch(paid, rounds(['served']), true)).toEqual([]);
});

test('a tap takes on only the dishes that are as far as the card says, and that the server knows', () => {
  const [card] = explodeByBatch(
    aBill(),
    [
      ...rounds(['pending', 'ready', 'held', 'pending']),
      aCartLine({ kitchenState: 'pending', batchId: 'round 0' }),
    ],
    true,
  );
  expect(advanceableLineIds(card!)).toEqual(['00', '03']);
});
