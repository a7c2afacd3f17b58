/*
 * Checks that a closing "per kilo" is cut off, while an amount, a bare "kg" or a name of nothing
 * else gives null.
 */
import { expect, test } from 'vitest';
import { nameByKilo } from './byKilo';

test.each([
  ['Lele konsumsi per kg', 'Lele konsumsi'],
  ['Gula pasir /kg ', 'Gula pasir'],
  ['Telur (per kilo)', 'Telur'],
  ['Cabai sekilo', 'Cabai'],
  ['苹果 每公斤', '苹果'],
  ['Beras 5 kg', null],
  ['Super kg', null],
  ['per kg', null],
])('%s is weighed as %s', (name, weighed) => {
  expect(nameByKilo(name)).toBe(weighed);
});
