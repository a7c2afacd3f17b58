/*
 * Checks which tables the board shows under a filter, a search or a chosen area, and which filters
 * it offers. Each case changes a few fields of one shared board. Sections are written as label,
 * dining table ids, a slash, then ids of rented units.
 */
import { expect, test } from 'vitest';
import { type BoardRow, boardFilterOptions, boardSections } from './boardSections';

const rows: BoardRow[] = [
  { id: '1', code: 'T1' },
  { id: '2', code: 'T2', guests: 'Bu Ani' },
  { id: '3', code: 'PS1', rentalCategoryId: 'ps' },
];
const areas = [
  { key: 'in', label: 'Dalam', ids: ['1', '3'] },
  { key: 'out', label: 'Teras', ids: ['2'] },
];
/**
 * `as const` keeps "all" a literal, as `BoardFilter` requires.
 */
const board = {
  rows,
  areas,
  query: '',
  filter: 'all',
  freeOnly: false,
  tabsShown: true,
  active: 'all',
} as const;

// With "cat:ps" tables 1 and 2 are hidden, so the count is 2 and the empty "Teras" section is
// dropped. A search ignores filter and active area and counts nothing as hidden.
test.each([
  ['every area with its name', {}, ['Dalam 1/3', 'Teras 2/'], 0, true],
  ['one area', { active: 'in' }, ['Dalam 1/3'], 0, false],
  ['an area that is gone', { active: 'gone' }, [' /'], 0, false],
  ['no areas to choose from', { tabsShown: false, filter: 'kafe' }, [' 1,2/'], 1, false],
  ['one category', { filter: 'cat:ps' }, ['Dalam /3'], 2, true],
  ['free ones', { freeOnly: true, isFree: (id: string) => id === '2' }, ['Teras 2/'], 2, true],
  [
    'a search finds what the filter hides',
    { query: ' s1', filter: 'kafe', active: 'out' },
    ['Dalam /3'],
    0,
    true,
  ],
  ['a search finds guests', { query: 'ani' }, ['Teras 2/'], 0, true],
] as const)('%s', (_, change, shown, hidden, headers) => {
  const { sections, ...rest } = boardSections({ ...board, ...change });
  const ids = (list: readonly BoardRow[]) => list.map(({ id }) => id).join();
  expect(sections.map(({ label, cafe, units }) => `${label} ${ids(cafe)}/${ids(units)}`)).toEqual(shown);
  expect(rest).toMatchObject({ hidden, headers });
});

const ps = { id: 'ps', name: 'PS' };
const pool = { id: 'pool', name: 'Biliar' };
// A single category without dining tables would leave out nothing, so just "all" remains; "sewa"
// needs dining tables and at least two categories.
test.each([
  [true, [], 'all'],
  [true, [ps], 'all kafe cat:ps'],
  [false, [ps], 'all'],
  [true, [ps, pool], 'all kafe cat:ps cat:pool sewa'],
])('dining tables %s, categories %j: %s', (hasKafe, categories, values) => {
  const options = boardFilterOptions({ hasKafe, categories });
  expect(options.map(({ value }) => value).join(' ')).toBe(values);
});
