/*
 * Follows a stock level from the server's texts to facts in grams, and from these to a status, a
 * need to recount and the weight of one piece. The tests build levels through `fish`, so that each
 * names just the fields it is about.
 */
import { expect, test } from 'vitest';
import {
  type DualLevel,
  dualNeedsSettle,
  dualOf,
  dualStatus,
  estPerPiece,
  gramsPerUnit,
} from './dualUnit.ts';

/**
 * The assertion holds as long as a row keeps a piece label and a unit of weight, since `dualOf`
 * gives undefined without either.
 */
const fish = (more: Partial<DualLevel>) =>
  dualOf({
    quantity: '0',
    held_in_open_bills: null,
    base_unit_label: 'gram',
    piece_unit_label: 'ekor',
    ...more,
  })!;

test('a level tells pieces and grams, whatever unit its stock is kept in', () => {
  const held = { qty: '1.5', pieces: '1' };
  const level = { quantity: '6', pieces: '4', avg_qty_per_piece: '1.5', base_unit_label: 'kg' };
  // The value is spread over what isn't held: 180_000 / (6_000 - 1_500) = 40 per gram.
  expect(fish({ ...level, held_in_open_bills: held, stock_value_minor: 180_000 })).toMatchObject({
    pieces: 4,
    heldPieces: 1,
    grams: 6_000,
    heldGrams: 1_500,
    gramFactor: 1_000,
    avg: 1_500,
    wacPerGram: 40,
  });
  expect(dualOf({ quantity: '6', held_in_open_bills: null, base_unit_label: 'kg' })).toBeUndefined();
  // A unit that isn't a weight gives null, and so does a missing one; capitals don't matter.
  expect(['ons', 'Gram', 'liter', undefined].map(gramsPerUnit)).toEqual([100, 1, null, null]);
});

test.each<[string, Partial<DualLevel>, string, string | null]>([
  ['plenty', { pieces: '12', quantity: '20436', reorder_threshold_pieces: 5 }, 'ok', null],
  ['few', { pieces: '5', quantity: '8500', reorder_threshold_pieces: 5 }, 'low', null],
  ['nothing', { pieces: '0', quantity: '0', reorder_threshold_pieces: 5 }, 'out', null],
  ['weight without pieces', { pieces: '0', quantity: '448' }, 'recount', 'pieces_gone'],
  ['pieces without weight', { pieces: '2', quantity: '0' }, 'recount', 'weight_gone'],
  [
    'all on open bills',
    { pieces: '2', quantity: '3000', held_in_open_bills: { qty: '3000', pieces: '2' } },
    'out',
    null,
  ],
])('%s', (_name, level, status, settle) => {
  // Both look at what is left after open bills, so 2 pieces that are all held count as out, with
  // nothing to settle. The reorder threshold is inclusive: 5 left at a threshold of 5 is low.
  expect([dualStatus(fish(level)), dualNeedsSettle(fish(level))]).toEqual([status, settle]);
});

test('one weighs what those weigh that are there, else what somebody has set', () => {
  const facts = fish({ pieces: '12', avg_qty_per_piece: '1703', nominal_qty_per_piece: '700' });
  expect(estPerPiece(facts)).toEqual({ g: 1_703, source: 'live' });
  // The average of 1_703 is still in the facts, but with no pieces there it is passed over for the
  // nominal 700.
  expect(estPerPiece({ ...facts, pieces: 0 })).toEqual({ g: 700, source: 'nominal' });
  expect(estPerPiece({ ...facts, pieces: 0, nominal: null })).toBeNull();
});
