/*
 * Checks that valueRows keeps five categories and sums up the rest. The last two, 20 and 10, make
 * the 30 of the others, and the first, without a name, is called uncategorized.
 */
import { expect, test } from 'vitest';
import { valueRows } from './valueRows';

test('beyond five categories, the others are one', () => {
  const categories = [500, 300, 100, 50, 30, 20, 10].map((value_minor, at) => ({
    value_minor,
    ...(at > 0 && { name_localized: { 'id-ID': `K${at}` } }),
  }));
  const sums = { categories, total_value_minor: 1_010, costed_sku_count: 7, uncosted_sku_count: 0 };
  expect(valueRows(sums, 'id-ID', (key) => key).map(({ name, value }) => [name, value])).toEqual([
    ['dasbor.stock.uncategorized', 500],
    ...[300, 100, 50, 30].map((value, at) => [`K${at + 1}`, value]),
    ['dasbor.stock.others', 30],
  ]);
});
