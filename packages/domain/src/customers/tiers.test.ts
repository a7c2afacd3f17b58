/*
 * Compares the lenient and the strict reading of a tier's text, then the order and the badges of
 * tiers.
 */
import { expect, test } from 'vitest';
import { badgedTier, builtInTier, tierKey, tiersInBook, toTierKey } from './tiers.ts';

// The columns are the text, then builtInTier, tierKey and toTierKey. The last neither trims nor
// lowers case, so " gold" falls back to "reguler".
test.each([
  ['Gold', 'gold', 'gold', 'reguler'],
  [' gold', 'gold', 'gold', 'reguler'],
  ['gold', 'gold', 'gold', 'gold'],
  ['member', 'reguler', 'reguler', 'reguler'],
  ['', 'reguler', 'reguler', 'reguler'],
  [' VIP ', null, 'VIP', 'reguler'],
])('the tier “%s”', (raw, builtIn, key, strict) => {
  expect([builtInTier(raw), tierKey(raw), toTierKey(raw)]).toEqual([builtIn, key, strict]);
});

test('built-in tiers come first, then those that the business has made up', () => {
  // The empty text counts as "reguler". Capitals sort before small letters, so "Zeta" precedes
  // "alpha".
  expect(tiersInBook(['VIP', 'gold', '', 'alpha', 'gold', 'Zeta'])).toEqual([
    'reguler',
    'gold',
    'VIP',
    'Zeta',
    'alpha',
  ]);
  expect(['reguler', '', 'gold', 'VIP'].map(badgedTier)).toEqual([undefined, undefined, 'gold', 'VIP']);
});
