/*
 * Checks legalPath along the table of legal moves, cancelled lines and dead ends included.
 */
import { expect, test } from 'vitest';
import { type KitchenLineState, legalPath } from './lineMoves.ts';

test.each<[KitchenLineState, KitchenLineState, string | undefined]>([
  ['pending', 'ready', 'pending ready'],
  ['pending', 'served', 'pending ready served'],
  ['ready', 'pending', 'ready preparing pending'],
  ['served', 'pending', 'served ready preparing pending'],
  ['held', 'ready', 'held pending ready'],
  ['ready', 'ready', 'ready'],
  ['pending', 'cancelled', undefined],
  ['ready', 'held', undefined],
])('a line gets from %s to %s by %s', (from, to, path) => {
  // A null path becomes undefined through the optional chaining, which is why rows without a way
  // expect undefined.
  expect(legalPath(from, to)?.join(' ')).toBe(path);
});
