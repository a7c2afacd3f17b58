/*
 * Runs quantities through a snapshot and the tile helpers to the state that a tile shows, written
 * as kind and figure.
 */
import { expect, test } from 'vitest';
import { levelsOf } from './sizeLevel.fixture.ts';
import { snapshotOf } from './stockSnapshot.ts';
import { anySizeLow, tileNotCounted, tileSizesOut, tileStockFigure, tileStockState } from './tileStock.ts';

const stateOf = (quantities: (number | null)[], threshold: number | null, tracked = true) => {
  const stock = snapshotOf(levelsOf(...quantities));
  const figure = tileStockFigure(stock);
  const state = tileStockState({
    tracked,
    qty: figure?.qty,
    threshold,
    lowAlert: true,
    neverCounted: tileNotCounted(stock),
    sizeLow: anySizeLow(stock),
    sizeOut: tileSizesOut(stock) !== null,
  });
  return `${state.kind} ${state.qty}`;
};

// With 0 and 5 against a minimum of 5, the total would be low, but a size that is out suppresses
// that. Beside an uncounted size, 2 can be called low, while 0 proves nothing about the whole.
test.each([
  ['plenty', [12], 5, 'ok 12'],
  ['few', [5], 5, 'low 5'],
  ['few, of which one size is out', [0, 5], 5, 'ok 5'],
  ['none', [0], null, 'out 0'],
  ['few of one size, and another that nobody has counted', [2, null], 5, 'low 2'],
  ['none of one size, and another that nobody has counted', [0, null], 5, 'uncounted 0'],
])('a tile with %s', (_what, quantities, threshold, expected) => {
  expect(stateOf(quantities, threshold)).toBe(expected);
});

// An untracked item is hidden before its quantity is looked at.
test('what isn’t counted has no figure', () => {
  expect(stateOf([0], 5, false)).toBe('hidden 0');
});
