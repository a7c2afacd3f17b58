/*
 * Checks that a Map and a record answer alike, even for a name that objects inherit.
 */
import { expect, test } from 'vitest';
import { lookUp } from './lookUp.ts';

test.each([
  ['a Map', new Map([['food', 1]])],
  ['a record', { food: 1 }],
])('finds rows in %s', (_, rows) => {
  expect([lookUp(rows, 'food'), lookUp(rows, 'drink'), lookUp(rows, 'constructor')]).toEqual([
    1,
    undefined,
    undefined,
  ]);
});
