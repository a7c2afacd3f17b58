/*
 * Pins how typed percentages become basis points: either decimal mark, a third decimal rounded,
 * and null outside 0.5 to 75.
 */
import { expect, test } from 'vitest';
import { parseTaxPct } from './taxPercent.ts';

test.each([
  ['10', 1000],
  ['10,5', 1050],
  [' 7.5 ', 750],
  ['0,5', 50],
  ['75', 7500],
  ['12,345', 1235],
  ['0,49', null],
  ['75,01', null],
  ['10%', null],
  ['-5', null],
  [',5', null],
  ['1,2,3', null],
  ['', null],
])('reads the tax percentage "%s" as %s', (text, bp) => {
  expect(parseTaxPct(text)).toBe(bp);
});
