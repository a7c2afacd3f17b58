/*
 * Checks how titles are kept in a short name and ignored in a comparison.
 */
import { expect, test } from 'vitest';
import { mayBeSameName, shortName } from './shortName.ts';

test.each([
  ['Rani Puspita', 'Rani'],
  ['  Bu  Sari Lestari ', 'Bu Sari'],
  ['Dr. H. Ahmad Fauzi', 'Dr. H. Ahmad'],
  ['Prof Dr H Ahmad', 'Prof Dr H'],
  ['Pak Ustadz', 'Pak Ustadz'],
  ['dr.. Budi', 'dr..'],
  ['Ibu', 'Ibu'],
  [' ', ''],
])('%j is called %j', (fullName, called) => {
  // Only one trailing dot is stripped, so "dr.." is no title and counts as the name.
  expect(shortName(fullName)).toBe(called);
});

test.each([
  ['Budi', 'Pak Budi', true],
  ['Bapak budi', 'Budi Santoso', true],
  ['', 'Budi', true],
  ['Dimas', 'Bu Ani', false],
  ['Muhammad Rizki', 'Muhammad Fajar', false],
  ['Ani', 'Anisa', false],
])('%j may be %j: %s', (one, other, isSame) => {
  // Swapping the names must change nothing; an empty one matches because it has no word to miss.
  expect([mayBeSameName(one, other), mayBeSameName(other, one)]).toEqual([isSame, isSame]);
});
