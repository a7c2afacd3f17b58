/*
 * Checks which typed texts numberIn takes for a number, plates without spaces included.
 */
import { expect, test } from 'vitest';
import { numberIn } from './useOlderSales';

test.each([
  ['#0142', '0142'],
  ['A-0142', 'A-0142'],
  ['B 1234 XY', 'B1234XY'],
  ['Kopi 2 gelas', ''],
  ['Budi', ''],
])('of %s it asks for “%s” among all sales', (text, number) => {
  expect(numberIn(text)).toBe(number);
});
