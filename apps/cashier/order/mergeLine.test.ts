/*
 * Checks that preordered goods join a cart line just when day, payment timing and note allow it.
 * Each case puts one line into an empty cart and then a second one, and compares the quantities
 * left.
 */
import { expect, test } from 'vitest';
import type { NewCartLine } from './cartLine';
import { mergeOrAppendLine } from './mergeLine';

const shirt = {
  itemId: 'shirt',
  itemVariantId: 'M',
  name: 'Kaos Polos',
  basePrice: 65_000,
  qty: 1,
} as NewCartLine;
const tuesday = { readyDate: '2026-01-05', payTiming: 'deposit' } as const;
const ordered = { ...shirt, preorderMark: tuesday };

// [2] means that both became one line; [1, 1] means that the second was appended.
test.each<[string, NewCartLine, NewCartLine, number[]]>([
  ['the same shirt for the same day', ordered, ordered, [2]],
  ['one with a print of its own', ordered, { ...ordered, note: 'Sablon: Budi' }, [1, 1]],
  [
    'one for another day',
    ordered,
    { ...ordered, preorderMark: { ...tuesday, readyDate: '2026-01-06' } },
    [1, 1],
  ],
  ['one that goes home now', ordered, shirt, [1, 1]],
  ['one that is ordered, after one that goes home', shirt, ordered, [1, 1]],
])('joins what is ordered with its like only: %s', (_, first, second, quantities) => {
  const { order } = mergeOrAppendLine([], 0, first, 'a');
  expect(mergeOrAppendLine(order, 0, second, 'b').order.map(({ qty }) => qty)).toEqual(quantities);
});
