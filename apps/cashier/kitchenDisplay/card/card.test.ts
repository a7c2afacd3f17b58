/*
 * Checks the pure helpers behind the card: how option texts are cut and coloured, which notes hint
 * at an allergy, how lines and options are grouped, and what a round is called. Nothing is
 * rendered.
 */
import { expect, test } from 'vitest';
import { aRow } from '../board/rows.fixture';
import { lineBlocks } from './lineBlocks';
import { groupedOptions } from './lineOptions';
import { modifierEmphasis } from './modifierEmphasis';
import { roundAllergy } from './roundAllergy';
import { orderDigits, roundIdentity } from './roundIdentity';

// A leading "-" marks a negative run, "+" an addition, and "|" parts the runs. "nomor" and
// "sugarless" stay plain because Latin words count only as a whole. "tidak  pakai" with two spaces
// isn't the listed phrase, so only "pakai" is found, as an addition.
test.each([
  ['tanpa es', '-tanpa| es'],
  ['TIDAK PAKAI gula', '-TIDAK PAKAI| gula'],
  ['pakai keju', '+pakai| keju'],
  ['nomor 5', 'nomor 5'],
  ['sugarless', 'sugarless'],
  ['no-ice', '-no|-ice'],
  ['tidak  pakai', 'tidak  |+pakai'],
  ['去冰', '-去|冰'],
  ['不要葱', '-不要|葱'],
  ['', ''],
])('%j reads as %j', (text, runs) => {
  const signs = { plain: '', negative: '-', addition: '+' };
  expect(
    modifierEmphasis(text)
      .map((run) => signs[run.kind] + run.text)
      .join('|'),
  ).toBe(runs);
});

// A word such as "halal" is enough alone, while an allergen needs a negative word beside it:
// "tanpa kacang" has one, "extra kacang" and "susunya sedikit" don't. A line already marked gives
// no hint.
test.each([
  [{ note: 'tanpa kacang' }, 'tanpa kacang'],
  [{ note: 'extra kacang' }, null],
  [{ modifiers: ['Halal only'] }, 'Halal only'],
  [{ note: 'susunya sedikit' }, null],
  [{ note: 'alergi udang', allergy: true }, null],
])('%o may mean an allergy: %s', (about, hint) => {
  expect(roundAllergy([aRow({ item_id: 'a', ...about })]).hint).toBe(hint);
});

test('the parts of a package stand together, two of one name with a number', () => {
  const part = (item_id: string, parent: string) =>
    aRow({ item_id, parent_order_item_id: parent, parent_bundle_name: 'Hemat' });
  // "x" stands between two parts of "p", yet "b" still joins "a". Both parents are named "Hemat",
  // hence the numbers 1 and 2.
  const blocks = lineBlocks([part('a', 'p'), aRow({ item_id: 'x' }), part('b', 'p'), part('c', 'q')]);
  expect(
    blocks.map(({ bundle, lines }) => [bundle?.ordinal, lines.map(({ item_id }) => item_id).join()]),
  ).toEqual([
    [1, 'a,b'],
    [undefined, 'x'],
    [2, 'c'],
  ]);
});

test('options of one question stand together, named where they don’t say it themselves', () => {
  // "Susu oat" already contains its question, so that group loses its name; "Asin" joins "Pedas"
  // across it.
  const modifier_lines = [
    { group: 'Level', name: 'Pedas' },
    { group: 'Susu', name: 'Susu oat' },
    { group: 'Level', name: 'Asin' },
  ];
  expect(groupedOptions({ modifiers: [], modifier_lines })).toEqual([
    { group: 'Level', names: ['Pedas', 'Asin'] },
    { group: '', names: ['Susu oat'] },
  ]);
});

test('a round is called by its table, else by its number', () => {
  const big = (fulfillment: 'dine_in' | 'takeaway', tableCode: string | null) =>
    roundIdentity({ fulfillment, tableCode, orderNumber: 'Q-0042' }).big;
  // The table counts only when eating in: takeaway with table 7 is still called by its number.
  expect([big('dine_in', '7'), big('dine_in', null), big('takeaway', '7')]).toEqual(['7', '0042', '0042']);
  expect(orderDigits('A-12B')).toBe('A-12B');
});
