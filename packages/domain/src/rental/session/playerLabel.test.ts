import { expect, test } from 'vitest';
import { newPlayerLabel } from './playerLabel.ts';

test.each([
  ['', 'Pemain 1'],
  ['Pemain 1, Dewi', 'Pemain 3'],
  // The second has gone to another table, and the third is still here.
  ['Pemain 1, Pemain 3', 'Pemain 4'],
])('beside "%s" sits %s', (labels, expected) => {
  const players = labels ? labels.split(', ').map((label) => ({ label })) : [];
  expect(newPlayerLabel(players)).toBe(expected);
});
