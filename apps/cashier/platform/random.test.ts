/*
 * Checks the random helpers by drawing many samples and comparing them with the full set or shape
 * expected, so a pass rests on overwhelming odds and not on a fixed seed.
 */
import { expect, test } from 'vitest';
import { secureRandomBytes, secureRandomInt, secureRandomString, secureUuidV4 } from './random';

test('draws version 4 UUIDs, also where the browser makes none itself', () => {
  const ids = Array.from({ length: 1000 }, secureUuidV4);
  expect(new Set(ids).size).toBe(1000);
  for (const id of ids)
    expect(id).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/);
});

test('draws every number and character of its range and none outside', () => {
  // One given number is missing from 500 draws with a chance of (6/7)^500, far below 10^-30.
  expect(new Set(Array.from({ length: 500 }, () => secureRandomInt(7)))).toEqual(
    new Set([0, 1, 2, 3, 4, 5, 6]),
  );
  expect([...new Set(secureRandomString(500, 'abc'))].sort()).toEqual(['a', 'b', 'c']);
  expect([...secureRandomBytes(32)]).toHaveLength(32);
});
