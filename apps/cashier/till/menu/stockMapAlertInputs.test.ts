/*
 * Feeds the levels of one item, "kopi", to stockMapAlertInputs and compares the result as short
 * texts. "kopi~s 2/3" is size s with two left and a minimum of three; a dash means no minimum. The
 * order counts too: the whole item stands before its sizes.
 */
import { expect, test } from 'vitest';
import { stockMapAlertInputs } from './stockMapAlertInputs';

/**
 * Quantities go in as strings, so the cases that expect 2 and 4 to make 6 also check that they
 * become numbers before they are added.
 */
const aSize = (size: string, quantity: number, more = {}) => ({
  item_variant_id: size,
  quantity: `${quantity}`,
  reorder_threshold: null,
  never_counted: false,
  ...more,
});
const min = { reorder_threshold: 5 };

test.each([
  ['an item without sizes', [aSize('s', 2, min)], ['kopi 2/5']],
  ['the only size’s own minimum', [aSize('s', 2, { ...min, variant_min_stock: 3 })], ['kopi 2/3']],
  ['sizes that are all there', [aSize('s', 2, min), aSize('l', 4, min)], ['kopi 6/5']],
  ['sizes that are all gone', [aSize('s', 0), aSize('l', 0)], ['kopi 0/-']],
  [
    'one size of two is gone',
    [aSize('s', 0), aSize('l', 4)],
    ['kopi~s 0/- unwatched', 'kopi~l 4/- unwatched'],
  ],
  [
    'sizes with minimums of their own',
    [aSize('s', 2, { ...min, variant_min_stock: 3 }), aSize('l', 4, min)],
    ['kopi 6/5', 'kopi~s 2/3', 'kopi~l 4/-'],
  ],
  [
    'a size that nobody has counted',
    [aSize('s', 0, { never_counted: true }), aSize('l', 4)],
    ['kopi~l 4/- unwatched'],
  ],
  ['nobody has counted any', [aSize('s', 0, { never_counted: true })], []],
])('%s', (_, levels, expected) => {
  const inputs = stockMapAlertInputs(new Map([['kopi', levels]]));
  const text = inputs.map(
    ({ itemId, quantity, reorderThreshold, watched }) =>
      `${itemId} ${quantity}/${reorderThreshold ?? '-'}${watched === false ? ' unwatched' : ''}`,
  );
  expect(text).toEqual(expected);
});
