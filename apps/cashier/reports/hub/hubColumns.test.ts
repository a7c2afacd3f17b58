/*
 * Checks at which widths the number of columns changes, and how groups are spread over them.
 */
import { expect, test } from 'vitest';
import { groupReports, type HubReport, hubColumns, layInColumns } from './hubColumns';

test.each([
  [599, 1],
  [600, 2],
  [959, 2],
  [960, 3],
])('a width of %i has room for %i columns', (width, count) => {
  expect(hubColumns(width)).toBe(count);
});

test('groups keep their order, and the next one goes below the shortest column', () => {
  const reports = (group: string, count: number) =>
    Array.from({ length: count }, () => ({ id: 'pb1', group }) satisfies HubReport);
  const groups = groupReports([
    ...reports('sales', 4),
    ...reports('cash', 5),
    ...reports('tax', 3),
    ...reports('stock', 3),
    ...reports('books', 1),
  ]);
  const names = (count: number) => layInColumns(groups, count).map((column) => column.map(({ id }) => id));
  // With 0.75 for each name, the first three take 4.75, 5.75 and 3.75. Stock makes tax 7.5, the
  // lowest possible maximum; books fits below sales or cash, and the tie goes to the earlier
  // column.
  expect(names(3)).toEqual([['sales', 'books'], ['cash'], ['tax', 'stock']]);
  expect(names(1)).toEqual([['sales', 'cash', 'tax', 'stock', 'books']]);
});
