/*
 * Checks which texts a choice's name and limits call for, in the order in which they are reported.
 */
import { expect, test } from 'vitest';
import { validateSlot } from './bundleSlot.ts';

// The most must be at least 1, even where the least is 0. An unreadable least counts as 0 there,
// so only `minPick` is reported.
test.each([
  ['Minuman', 0, 1, []],
  ['Minuman', 2, 2, []],
  ['M'.repeat(80), 1, 1, []],
  ['M'.repeat(81), 1, 1, ['nameTooLong']],
  ['  ', 0, 0, ['name', 'maxPick']],
  ['Minuman', 3, 2, ['maxPick']],
  ['Minuman', -1, 1, ['minPick']],
  ['Minuman', Number.NaN, 2, ['minPick']],
])('a choice called "%s" of %d to %d lacks %j', (name, minPick, maxPick, missing) => {
  const keys = missing.map((what) => `bundles.missing.${what}`);
  expect(validateSlot({ name, minPick, maxPick })).toEqual({ valid: keys.length === 0, missing: keys });
});
