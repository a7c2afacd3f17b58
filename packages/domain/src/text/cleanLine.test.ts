/*
 * Covers breaks and tabs turned into spaces, NUL and DEL dropped, ends trimmed.
 */
import { expect, test } from 'vitest';
import { cleanLine } from './cleanLine.ts';

test.each([
  ['8991\t002\n', '8991 002'],
  ['\u00a0a\r\nb  c\u0000\u007f ', 'a  b  c'],
  [' \n', ''],
])('%j is %j', (typed, clean) => {
  expect(cleanLine(typed)).toBe(clean);
});
