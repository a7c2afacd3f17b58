/*
 * Checks hasNothingToRent on its own, without hooks or a server, one row for each situation of an
 * outlet.
 */
import { expect, test } from 'vitest';
import { hasNothingToRent } from './useAwaitsRental';

/**
 * Holds just the fields the function reads, hence the cast. Its one unit belongs to 'first', so
 * 'later' has prices but no unit.
 */
const hall = {
  feature_enabled: true,
  categories: [{ id: 'biliar' }],
  units: [{ outlet_id: 'first' }],
} as unknown as Parameters<typeof hasNothingToRent>[0];

test.each([
  ['the first outlet, before its setup', { ...hall, categories: [], units: [] }, 'first', true],
  ['an outlet with a unit', hall, 'first', false],
  ['a later outlet, which has only the prices', hall, 'later', true],
  ['a later outlet once nobody rents any more', { ...hall, feature_enabled: false }, 'later', false],
])('the way to the setup stands at %s', (_, config, outletId, stands) => {
  expect(hasNothingToRent(config, outletId)).toBe(stands);
});
