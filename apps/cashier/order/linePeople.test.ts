/*
 * Checks how taps move staff between the main and the second place of a line. Each case is parsed
 * from a short text, changed once and written back, with upper case for "utama" and lower case for
 * "asisten".
 */
import { expect, test } from 'vitest';
import { pickPerson, setSecondKind } from './linePeople';
import type { LinePerson } from './serviceLine';

/** "A+b": A does it, B helps. "A+B": both do it. */
const read = (text: string): LinePerson[] =>
  text
    .split('+')
    .filter(Boolean)
    .map((name) => ({
      staffId: name.toUpperCase(),
      name: name.toUpperCase(),
      kind: name === name.toUpperCase() ? 'utama' : 'asisten',
    }));
const write = (people: readonly LinePerson[]) =>
  people.map(({ name, kind }) => (kind === 'utama' ? name : name.toLowerCase())).join('+');

// Tapping A as second in "A" leaves "A": the main place empties, and whoever is left alone becomes
// main again. In "A+b" the same tap swaps the two.
test.each([
  ['', 'main', 'A', 'A'],
  ['A+b', 'main', 'A', 'B'],
  ['A+b', 'main', 'B', 'B+a'],
  ['A+b', 'main', 'C', 'C+b'],
  ['b', 'main', 'C', 'C+b'],
  ['A+b', 'second', 'B', 'A'],
  ['A+b', 'second', 'A', 'B+a'],
  ['A', 'second', 'A', 'A'],
  ['A', 'second', 'C', 'A+c'],
  ['', 'second', 'C', 'C'],
] as const)('%s, then a tap for the %s place on %s', (before, place, picked, after) => {
  expect(write(pickPerson(read(before), place, { staffId: picked, name: picked }))).toBe(after);
});

test('the second one helps or shares the work', () => {
  expect(write(setSecondKind(read('A+b'), 'utama'))).toBe('A+B');
  expect(write(setSecondKind(read('A'), 'asisten'))).toBe('A');
});
