/*
 * Checks how a bill is laid out as cards: one for each round the kitchen still has, or one for the
 * bill as a whole. `rounds` turns lists of kitchen states into sent lines, which go through
 * `explodeByBatch`. Further cases cover which lines a tap moves on and how a dish shared by guests
 * is put together again.
 */
import type { KitchenState } from '@meradin/wire/bills/bills';
import type { OrderLine } from '@meradin/wire/bills/orders';
import { expect, test } from 'vitest';
import type { ActiveTab } from '../api/bills/tabsView';
import { aCartLine } from '../order/cartLine.fixture';
import { projectActiveTabLines } from '../order/projectTabLines';
import { advanceableLineIds, dishesOf, explodeByBatch } from './boardCards';

/**
 * The cast hides that most fields are missing; a test that needs another one has to pass it in
 * `more`.
 */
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

// The expected text is the status, then the round's place among all rounds of the bill, also those
// without a card. In the dessert case the served first round has none, yet the second still reads
// 2/2.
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
  // Ids are the round and then the place in it. `01` is ready already, `02` is held, which shows
  // as `baru` too but isn't moved by a tap, and the line added last has no server id.
  expect(advanceableLineIds(card!)).toEqual(['00', '03']);
});

test('a dish that guests share is one on the card, while they pay and after one has given up their part', () => {
  const part = { name: 'Latte', quantity: '0.333333', cut_parts: 3, dish_id: 'latte' };
  // The parts 2 and 3 still stand and 1 was given up. Together the three thirds make a quantity of
  // 1, under the id of the first part that stands.
  const states = { 1: 'cancelled', 2: 'pending', 3: 'pending' };
  const lines = Object.entries(states).map(
    ([id, kitchen_state]) => ({ ...part, id, kitchen_state }) as OrderLine,
  );
  const shown = projectActiveTabLines(dishesOf({ lines }), 'id-ID');
  expect(shown).toMatchObject([{ name: 'Latte', qty: 1, serverLineId: '2' }]);
  expect(dishesOf({ lines }).lines).toHaveLength(1);
});
