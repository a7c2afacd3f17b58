/*
 * Checks `initials` with stray blanks, one word, no word and an emoji.
 */
import { expect, test } from 'vitest';
import { initials } from './initials';

test.each([
  ['  toko   maju jaya ', 'TM'],
  ['kopi', 'K'],
  ['', ''],
  ['😀 Kopi', '😀K'],
])('"%s" becomes "%s"', (name, letters) => {
  expect(initials(name)).toBe(letters);
});
