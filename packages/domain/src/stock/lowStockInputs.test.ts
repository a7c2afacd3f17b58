/*
 * Feeds rows of size levels through `levelsToStockMap` and `stockMapAlertInputs` and compares the
 * candidates for a notice as short texts, so their order counts as well.
 */
import { expect, test } from 'vitest';
import { stockMapAlertInputs } from './lowStockInputs.ts';
import { levelsOf } from './sizeLevel.fixture.ts';
import { levelsToStockMap, type SizeLevel } from './stockSnapshot.ts';

/**
 * `own` is matched by position, and a size past its end gets undefined: `sizes([2, 4], 5, 3)`
 * gives "s" a minimum of 3 and "m" none, while both carry the item's 5.
 */
const sizes = (quantities: (number | null)[], minimum: number | null, ...own: number[]): SizeLevel[] =>
  levelsOf(...quantities).map((size, at) => ({
    ...size,
    reorder_threshold: minimum,
    variant_min_stock: own[at],
  }));

test.each([
  ['an item without sizes', sizes([2], 5), ['kopi 2/5']],
  ['the only size’s own minimum', sizes([2], 5, 3), ['kopi 2/3']],
  ['sizes that are all there', sizes([2, 4], 5), ['kopi 6/5']],
  ['sizes that are all gone', sizes([0, 0], null), ['kopi 0/-']],
  ['one size of two is gone', sizes([0, 4], null), ['kopi~s 0/- unwatched', 'kopi~m 4/- unwatched']],
  ['sizes with minimums of their own', sizes([2, 4], 5, 3), ['kopi 6/5', 'kopi~s 2/3', 'kopi~m 4/-']],
  ['a size that nobody has counted', sizes([null, 4], null), ['kopi~m 4/- unwatched']],
  ['nobody has counted any', sizes([null], null), []],
])('%s', (_, levels, expected) => {
  const text = stockMapAlertInputs(levelsToStockMap(levels)).map(
    ({ itemId, quantity, reorderThreshold, watched }) =>
      `${itemId} ${quantity}/${reorderThreshold ?? '-'}${watched === false ? ' unwatched' : ''}`,
  );
  expect(text).toEqual(expected);
});
