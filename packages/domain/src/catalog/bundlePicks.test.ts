/*
 * Checks what a tap does to the chosen options of one slot, depending on its least and most picks.
 */
import { expect, test } from 'vitest';
import { togglePick } from './bundlePicks.ts';

/**
 * No options are needed, since toggling looks only at the limits and the ids already chosen.
 */
const slotOf = (minPick: number, maxPick: number) => ({
  id: 'bread',
  name: 'Roti',
  options: [],
  minPick,
  maxPick,
});

test.each([
  ['the only one stays, whoever taps it to be sure', [1, 1], ['white'], 'white', ['white']],
  ['another takes its place', [1, 1], ['white'], 'brown', ['brown']],
  ['what nobody needs can go', [0, 1], ['white'], 'white', []],
  ['one of two can go', [2, 2], ['white', 'brown'], 'white', ['brown']],
] as const)('%s', (_, [least, most], chosen, tapped, left) => {
  expect(togglePick({ bread: chosen }, slotOf(least, most), tapped)).toEqual({ bread: left });
});

test('a third one waits until another goes', () => {
  // Two are chosen and two is the most, so the answer is the word instead of new picks.
  expect(togglePick({ bread: ['white', 'brown'] }, slotOf(2, 2), 'rye')).toBe('full');
});
