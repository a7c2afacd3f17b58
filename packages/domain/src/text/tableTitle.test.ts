/*
 * Checks that the word for a table shows once, whether it comes from the code, the caller's word
 * or the text around the placeholder.
 */
import { expect, test } from 'vitest';
import { interpolateTableAware, tableTitle } from './tableTitle.ts';

test.each([
  ['4', 'MEJA', 'MEJA 4'],
  ['Meja 4', 'MEJA', 'Meja 4'],
  ['MEJA4', 'Meja', 'MEJA4'],
  ['桌4', 'Table', '桌4'],
  ['TV 1', 'Meja', 'TV 1'],
  ['Tablet 1', 'Table', 'Table Tablet 1'],
  ['4', '桌 ', '桌 4'],
])('the table %s with the word %s is %s', (code, word, title) => {
  // "Tablet" doesn't count as "Table", because a letter follows the word.
  expect(tableTitle(code, word)).toBe(title);
});

test.each([
  ['Pindah ke meja {table}?', '4', 'Pindah ke meja 4?'],
  ['Pindah ke meja {table}?', 'Meja 4', 'Pindah ke Meja 4?'],
  ['Table {table} is paid', 'Table 4', 'Table 4 is paid'],
  ['{table}号桌已付款', '4', '4号桌已付款'],
  ['{table}号桌已付款', '桌4', '桌4已付款'],
  ['转到餐桌 {table}', '桌4', '转到桌4'],
  ['Stable {table}', 'Table 4', 'Stable Table 4'],
])('%s with the table %s reads %s', (template, table, text) => {
  // The word may be dropped before or behind the placeholder, but "Stable" keeps its ending.
  expect(interpolateTableAware(template, { table })).toBe(text);
});

test('fills every placeholder it has a value for and leaves the others', () => {
  // Inserted text isn't scanned again, so the {n} in the item stays, and inherited names such as
  // constructor don't count as values.
  expect(interpolateTableAware('{n} × {item} {constructor}', { n: 2, item: 'Kopi {n}' })).toBe(
    '2 × Kopi {n} {constructor}',
  );
});
