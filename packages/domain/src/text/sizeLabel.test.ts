/*
 * Checks the order of size labels, within one kind and across kinds, and when a list counts as
 * sizes at all.
 */
import { expect, test } from 'vitest';
import { allRecognisableSizes, sortBySizeLabel } from './sizeLabel.ts';

test.each([
  ['S XL M L', 'S M L XL'],
  ['40 38 42', '38 40 42'],
  ['XL L2 S', 'S XL L2'],
  ['2L XXL L1 39 xs', '39 xs XXL L1 2L'],
  ['M S Jumbo', 'M S Jumbo'],
])('%s sorts to %s', (labels, sorted) => {
  // "Jumbo" is no size, so that list keeps its order.
  expect(sortBySizeLabel(labels.split(' '), (label) => label).join(' ')).toBe(sorted);
});

test('sorts sizes of one rank by their text, then as they came', () => {
  const variants = [
    { id: 1, size: '38 US' },
    { id: 2, size: '38 EU' },
    { id: 3, size: '38 EU' },
  ];
  // All three rank as 38, so EU comes before US, and 2 stays ahead of 3 because the sort is
  // stable.
  expect(sortBySizeLabel(variants, (variant) => variant.size).map((variant) => variant.id)).toEqual([
    2, 3, 1,
  ]);
});

test('sizes are recognisable only together, and only when there are any', () => {
  expect(allRecognisableSizes([' s ', '38'])).toBe(true);
  expect(allRecognisableSizes(['S', 'Jumbo'])).toBe(false);
  expect(allRecognisableSizes([])).toBe(false);
});
