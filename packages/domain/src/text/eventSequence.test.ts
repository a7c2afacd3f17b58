/*
 * Tries five events after number 41, where only 42 may follow.
 */
import { expect, test } from 'vitest';
import { validateNextSequence } from './eventSequence.ts';

test.each([
  [42, undefined],
  [45, 'gap'],
  [41, 'duplicate'],
  [40, 'rewind'],
  [-1, 'rewind'],
])('after event 41, event %i is a %s', (next, reason) => {
  // toEqual ignores undefined keys, so a result without a reason passes.
  expect(validateNextSequence(41, next)).toEqual({ valid: reason === undefined, expected: 42, reason });
});
