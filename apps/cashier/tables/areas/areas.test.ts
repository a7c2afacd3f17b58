/*
 * Checks how typed area names become keys, groups, tabs and picker zones, and how table codes
 * sort. Most cases share one list of tables whose area names differ in case, spacing and language.
 * The expected orders rest on labels and saved keys, so a change to the fixture shifts several
 * tests at once.
 */
import { expect, test } from 'vitest';
import { areaPatch, boardAreaKey, orderAreaKeys, tileAreaLabel } from './areaKeys';
import { areaTabs, groupBoardAreas } from './boardAreas';
import { compareTableCode } from './tableCodes';
import { buildZoneSections, pickerZoneChips, zoneLabel } from './zones';

/**
 * "Teras 10" and "teras  10 " share the key "teras 10", "PRIVATE" becomes "vip", and "All" becomes
 * "area all" so that it can't clash with the tab of all areas.
 */
const tables = [
  { id: 'a', code: 'T10', area: 'Teras 10' },
  { id: 'b', code: 't2', area: 'teras  10 ' },
  { id: 'c', code: 'V1', area: 'PRIVATE' },
  { id: 'd', code: 'X', area: null },
  { id: 'e', code: '7', area: 'Teras 2' },
  { id: 'f', code: '8', area: 'All' },
];

test('areas stand as the owner arranged them, then by name, tables without one last', () => {
  const builtIn = (key: string) => (key === 'vip' ? 'Privat' : undefined);
  const groups = groupBoardAreas(tables, [], builtIn);
  expect(groups.map(({ label, ids }) => [label, ids.join('')])).toEqual([
    ['Privat', 'c'],
    ['All', 'f'],
    ['Teras 2', 'e'],
    ['Teras 10', 'ab'],
    ['', 'd'],
  ]);
  // A saved key without tables is skipped, and the tables without an area stay last even when
  // saved first.
  const saved = groupBoardAreas(tables, ['__lainnya__', 'gone', 'teras 10'], builtIn);
  expect(saved.map(({ label }) => label)).toEqual(['Teras 10', 'Privat', 'All', 'Teras 2', '']);
  // Without a saved order, areas that hold one of the given units move to the front, here those of
  // "d" and "e", even the one without a name.
  const withUnits = groupBoardAreas(tables, [], builtIn, new Set(['d', 'e']));
  expect(withUnits.map(({ label }) => label)).toEqual(['Teras 2', '', 'Privat', 'All', 'Teras 10']);
  // Here "lain" is a plain key: `orderAreaKeys` puts just "__lainnya__" last, and `orderZoneKeys`
  // translates between the two.
  expect(orderAreaKeys(['lain', 'indoor'], new Map(), ['lain'])).toEqual(['lain', 'indoor']);
});

test('the area that the setup made is the one that somebody types in their own language', () => {
  const found = groupBoardAreas(
    ['indoor', 'Dalam', ' dalam ', 'Indoors', '室内'].map((area, at) => ({
      id: String(at),
      code: area,
      area,
    })),
    [],
    () => 'Dalam',
  );
  expect(found.map(({ label, ids }) => [label, ids.length])).toEqual([['Dalam', 5]]);
});

test('a tab counts what the filter leaves of its area', () => {
  const areas = groupBoardAreas(tables, ['teras 10'], () => undefined);
  const [all, terrace] = areaTabs(
    areas,
    tables,
    (id) => id === 'b',
    (id) => id !== 'a',
  );
  // Five of six tables pass, and "b" alone is free. In the terrace "a" is filtered out, which
  // leaves one.
  expect(all).toMatchObject({ key: 'all', matches: 5, free: 1 });
  expect(terrace).toMatchObject({ key: 'teras 10', matches: 1, free: 1 });
});

test('codes are in the order in which people count', () => {
  const codes = ['T10', 't2', 'T1', '10', '9'].map((code) => ({ code }));
  expect(codes.sort(compareTableCode).map(({ code }) => code)).toEqual(['9', '10', 'T1', 't2', 'T10']);
});

const t = (key: string) => key.replace('tables.area.', '@');
const labelOf = (zone: string, typed?: string) => zoneLabel(zone, typed, t);

test('a picker shows every zone, also those without a match', () => {
  const sections = buildZoneSections(tables, labelOf, ['lain']);
  expect(sections.map(({ label, rows }) => [label, rows.map(({ code }) => code).join(' ')])).toEqual([
    ['@private', 'V1'],
    ['All', '8'],
    ['Teras 2', '7'],
    ['Teras 10', 't2 T10'],
    ['@lain', 'X'],
  ]);
  // The query is trimmed and matches "T10" and "t2". Table "7" counts 0 although its area, "Teras
  // 2", has a "t" in it.
  const chips = pickerZoneChips(tables, ' t ', [], labelOf);
  expect(chips.map(({ label, count }) => `${label} ${count}`)).toEqual([
    '@all 2',
    '@private 0',
    'All 0',
    'Teras 2 0',
    'Teras 10 2',
    '@lain 0',
  ]);
});

test.each([
  [null, ' ', undefined],
  ['Teras', ' Teras ', undefined],
  ['Teras', '', null],
  [null, 'Teras ', 'Teras'],
])('moving a table from %j to %j sends %j', (from, to, sent) => {
  expect(areaPatch(from, to)).toBe(sent);
});

test.each([
  ['Indoor', '@indoor'],
  ['private', '@vip'],
  [' Teras ', 'Teras'],
  [null, ''],
])('a tile names %j as %s', (area, label) => {
  expect(tileAreaLabel(area, (key) => `@${key}`)).toBe(label);
  // Case must not change the key; for null both sides give the key of tables without an area.
  expect(boardAreaKey(area)).toBe(boardAreaKey(area?.toUpperCase()));
});
