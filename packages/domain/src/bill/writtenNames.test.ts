/*
 * Checks that names which the till writes itself are translated by their wording and kind of line,
 * while others yield nothing.
 */
import { expect, test } from 'vitest';
import { writtenNames } from './writtenNames.ts';

// `constructor` is a name that plain objects inherit, so a bare lookup by name would find
// something there.
test.each([
  [{ name: 'DP hangus' }, 'Deposit kept', '没收订金'],
  [{ name: 'Denda: Kain sobek' }, 'Fine: Kain sobek', '罚款: Kain sobek'],
  [{ name: 'Sewa M1', line_kind: 'time' }, 'Rental M1', '租用 M1'],
  [{ name: 'Sewa tenda' }, undefined, undefined],
  [{ name: 'constructor' }, undefined, undefined],
  [{ name: 'Denda', item_id: 'own' }, undefined, undefined],
])('what the till has written on a bill is read in each language: %j', (line, english, chinese) => {
  const names = writtenNames(line);
  expect([names?.['en-US'], names?.['zh-CN']]).toEqual([english, chinese]);
});
