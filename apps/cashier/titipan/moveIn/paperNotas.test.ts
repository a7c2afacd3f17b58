/*
 * Checks two rules for paper notas: which numbers count as the same, and when a nota is whole
 * enough to be moved.
 */
import { expect, test } from 'vitest';
import { aDropOff } from '../board/goods.fixture';
import { blankNota, isWhole, sameNumbers } from './paperNotas';

/**
 * Whole by default, with the number as its id, so the keys of the map below can be read as
 * numbers.
 */
const aPaper = (number: string, more = {}) => ({
  ...blankNota('2026-01-08'),
  id: number,
  number,
  name: `Pemilik ${number}`,
  rest: 45_000,
  ...more,
});

test('a number that stands twice is noticed however it is written, first on the board and then in the list', () => {
  const board = [
    aDropOff({ order_id: 'ready', legacy_number: 'A-12', status: 'ready' }),
    aDropOff({ order_id: 'gone', legacy_number: '900', status: 'collected' }),
  ];
  // Case, spaces and signs don't count, so 'a 12' meets 'A-12'. The collected 900 is no match.
  // Both later spellings of 7/b point to its first line, 3, and that line itself gets no warning.
  const same = sameNumbers(
    [aPaper('a 12'), aPaper('900'), aPaper('7/b'), aPaper('7B'), aPaper('7-b')],
    board,
  );
  expect([...same]).toEqual([
    ['a 12', { goods: board[0] }],
    ['7B', { line: 3, name: 'Pemilik 7/b' }],
    ['7-b', { line: 3, name: 'Pemilik 7/b' }],
  ]);
});

// Each case spoils one thing in a whole nota: an amount of zero, no amount, or a name of spaces
// alone.
test.each([
  [{}, true],
  [{ rest: 0 }, false],
  [{ rest: null }, false],
  [{ name: ' ' }, false],
])('with %j it can be moved: %s', (change, can) => {
  expect(isWhole(aPaper('1', change))).toBe(can);
});
