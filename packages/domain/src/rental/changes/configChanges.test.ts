/*
 * Checks that working out operations, applying them and listing changes fit together. The
 * operations derived from two configurations, applied to the first, have to give the second.
 * Further cases pin down what applying keeps, stamps or ignores, and what the list tells people
 * and how much it counts. Most cases lay a few fields over one shared `before`, so nothing under
 * test may alter it.
 */
import { describe, expect, test } from 'vitest';
import { aCategory, aConfig, aKelas, anOutlet, aPackage } from '../config.fixture.ts';
import type { RentalConfig, RentalHoliday } from '../config.ts';
import { rentalApplyOps } from './applyOps.ts';
import { rentalChangeCount, rentalChangeList } from './changeList.ts';
import { rentalConfigOps } from './configOps.ts';

/**
 * Differs from the first instant of all, which `rentalApplyOps` uses by default, so a kept
 * confirmation can be told from a new one.
 */
const CONFIRMED = '2026-01-05T03:00:00.000Z';
const holiday = (over: Partial<RentalHoliday> = {}): RentalHoliday => ({
  id: 'merdeka',
  outlet_id: null,
  date: '2026-08-17',
  name: 'Proklamasi Kemerdekaan',
  source: 'national',
  confirmed_at: CONFIRMED,
  ...over,
});
const tax = (pajak_hiburan_bp: number, bapenda_confirmed_at: string | null = null) => [
  { category_id: 'billiard', pajak_hiburan_bp, bapenda_confirmed_at },
];
const [unit] = aConfig().units;
const [window] = aKelas().windows;

/**
 * Holds at least one record of each kind, with the holiday and the tax rate already confirmed, so
 * that the cases can remove, replace or withdraw any of them.
 */
const before = aConfig({
  kelas: [aKelas(), aKelas({ id: 'vip' })],
  packages: [aPackage()],
  holidays: [holiday()],
  kuota_products: [{ id: 'ten', name: '10 jam', minutes: 600, price: 250_000 }],
  outlets: [anOutlet({ tax: tax(1000, CONFIRMED) })],
});

// Each row gives the fields laid over `before` and the expected operations in order. In the
// largest case the puts come first, and the classes are archived before the category they belong
// to. Its `hours_set_at` is the first instant of all because the test passes no `now`.
test.each<[string, Partial<RentalConfig>, string[]]>([
  ['nothing', {}, []],
  [
    'a renamed category and a class that is gone',
    { categories: [aCategory({ name: 'Biliar & Snooker' })], kelas: [aKelas()] },
    ['category.put', 'kelas.archive'],
  ],
  [
    'everything',
    {
      categories: [],
      kelas: [],
      packages: [aPackage({ id: 'new' })],
      holidays: [holiday({ id: 'new', confirmed_at: null })],
      kuota_products: [],
      units: [{ ...unit!, table_id: 'T2' }],
      outlets: [
        anOutlet({
          settings: { npwpd: '1' },
          hours: [{ weekday: 1, open_min: 600, close_min: 120, closed: false }],
          hours_set_at: new Date(0).toISOString(),
          tax: tax(2000),
        }),
      ],
    },
    [
      'holiday.put',
      'outlet_hours.put',
      'outlet_settings.put',
      'outlet_tax.put',
      'unit.put',
      'unit.put',
      'package.put',
      'kuota_product.archive',
      'package.archive',
      'holiday.delete',
      'kelas.archive',
      'kelas.archive',
      'category.archive',
    ],
  ],
])('the operations for %s lead from one configuration to the other', (_, over, expected) => {
  const after = { ...before, ...over };
  const ops = rentalConfigOps(before, after);
  expect(ops.map(({ op }) => op)).toEqual(expected);
  // A `unit.put` carries no code or outlet, so the added T2 can equal the expected unit only if
  // its table is described here. T1 needs no entry, as it is only taken away.
  const tables = [{ id: 'T2', code: unit!.code, outlet_id: unit!.outlet_id }];
  expect(rentalApplyOps(before, ops, tables)).toEqual(after);
});

test('a unit that moves to another class without its picture takes one operation', () => {
  const pictured = { ...unit!, image_key: 'ball' };
  // The null picture has to be in the operation: if it were left out, `putUnit` would keep "ball".
  const ops = rentalConfigOps(
    aConfig({ units: [pictured] }),
    aConfig({ units: [{ ...pictured, kelas_id: 'vip', image_key: null }] }),
  );
  expect(ops).toEqual([{ op: 'unit.put', data: { table_id: 'T1', kelas_id: 'vip', image_key: null } }]);
});

describe('applying operations', () => {
  test('a confirmation keeps its instant, and a new one stands for itself', () => {
    // An operation says only whether a holiday is confirmed; the instant is decided when it is
    // applied.
    const { confirmed_at: _, ...fields } = holiday();
    // The first holiday is stored and confirmed, so renaming it leaves its instant alone. The
    // second has no stored row and takes the default `now`.
    const applied = rentalApplyOps(before, [
      { op: 'holiday.put', data: { ...fields, name: 'HUT RI', confirmed: true } },
      { op: 'holiday.put', data: { ...fields, id: 'new', confirmed: true } },
    ]);
    expect(applied.holidays).toMatchObject([
      { name: 'HUT RI', confirmed_at: CONFIRMED },
      { id: 'new', confirmed_at: '1970-01-01T00:00:00.000Z' },
    ]);
    // Shows that the operations went onto a copy.
    expect(before.holidays).toEqual([holiday()]);
  });

  test('an outlet that never closes has said so, and goes on saying when', () => {
    const always = { op: 'outlet_hours.put' as const, data: { outlet_id: 'jakarta', hours: [] } };
    const said = rentalApplyOps(before, [always], [], CONFIRMED);
    expect(said.outlets[0]).toMatchObject({ hours: [], hours_set_at: CONFIRMED });
    // Applied again with a later `now`, the result stays equal, so the first instant was kept.
    expect(rentalApplyOps(said, [always], [], '2026-02-01T00:00:00.000Z')).toEqual(said);
  });

  test('what it doesn’t know is left alone', () => {
    // The cast gets an operation past the types that has no applier.
    const unknown = { op: 'moon.put', data: { id: 'moon' } } as never;
    // `before` has no outlet "bandung", so this rate finds no place to go.
    const elsewhere = {
      outlet_id: 'bandung',
      category_id: 'billiard',
      pajak_hiburan_bp: 1,
      bapenda_confirmed: true,
    };
    expect(rentalApplyOps(before, [unknown, { op: 'outlet_tax.put', data: elsewhere }])).toEqual(before);
  });

  test('a table nobody described becomes a unit without a code', () => {
    // No tables are passed, so outlet and code fall back to empty strings. T1 stays first and the
    // new unit comes after it.
    const { units } = rentalApplyOps(before, [{ op: 'unit.put', data: { table_id: 'T9', kelas_id: 'vip' } }]);
    expect(units[1]).toEqual({
      table_id: 'T9',
      outlet_id: '',
      code: '',
      kelas_id: 'vip',
      maintenance_at: null,
    });
  });
});

describe('the list of changes', () => {
  // The last column is the count for people, which can exceed the number of entries: one category
  // with two changed rules makes one entry but counts 2.
  test.each<[string, Partial<RentalConfig>, object[], number]>([
    ['nothing', {}, [], 0],
    [
      'rules',
      { categories: [aCategory({ rounding_minutes: 30, max_pause_minutes: 15 })] },
      [
        {
          entity: 'category',
          label: 'Biliar',
          action: 'change',
          fields: [
            { field: 'rounding_minutes', from: 15, to: 30 },
            { field: 'max_pause_minutes', from: null, to: 15 },
          ],
        },
      ],
      2,
    ],
    [
      'an outlet',
      { outlets: [anOutlet({ settings: { npwpd: '1' }, tax: tax(2000) })] },
      [
        { entity: 'settings', label: 'jakarta', fields: [{ field: 'npwpd', from: null, to: '1' }] },
        {
          entity: 'tax',
          id: 'jakarta:billiard',
          fields: [{ field: 'pajak_hiburan_bp', from: 1000, to: 2000 }],
        },
      ],
      2,
    ],
    [
      'units and packages',
      { units: [{ ...unit!, table_id: 'T2', code: 'Meja 2' }], packages: [] },
      [
        {
          entity: 'unit',
          label: 'Meja 2',
          action: 'add',
          fields: [{ field: 'kelas_id', from: null, to: 'regular' }],
        },
        { entity: 'unit', label: 'Meja 1', action: 'remove', fields: [] },
        { entity: 'package', label: '2 jam', action: 'remove', fields: [] },
      ],
      3,
    ],
  ])('tells about %s', (_, over, expected, count) => {
    const changes = rentalChangeList(before, { ...before, ...over });
    expect(changes).toMatchObject(expected);
    expect(changes).toHaveLength(expected.length);
    // For units and packages this is 3: one field of the added unit, and one each for two removals
    // without fields.
    expect(rentalChangeCount(changes)).toBe(count);
  });

  // Two windows share a name and differ in their days, so the name alone can't tell which old
  // window belongs to which new one.
  const weekdays = { ...window!, name: 'Malam', days: 31 };
  const weekend = { ...window!, name: 'Malam', days: 96, price_per_hour: 50_000 };
  // Differs from `weekend` in price alone, so it has to be paired with that one, even where
  // `weekdays` comes first in the old list or is gone from the new.
  const dearer = { ...weekend, price_per_hour: 60_000 };

  // A window that appears or disappears is told whole, with null on the other side, while a
  // changed one is told by field.
  test.each([
    ['the same windows in another order', [weekend, weekdays], []],
    [
      'one of two windows of a name',
      [dearer, weekdays],
      [{ field: 'windows.Malam.price_per_hour', from: 50_000, to: 60_000 }],
    ],
    [
      'a window gone and the other changed',
      [dearer],
      [
        { field: 'windows.Malam.price_per_hour', from: 50_000, to: 60_000 },
        { field: 'windows.Malam', from: weekdays, to: null },
      ],
    ],
    ['a new window', [weekdays, weekend, window!], [{ field: 'windows.Normal', from: null, to: window }]],
  ])('tells about %s', (_, windows, fields) => {
    const [change] = rentalChangeList(
      aConfig({ kelas: [aKelas({ windows: [weekdays, weekend] })] }),
      aConfig({ kelas: [aKelas({ windows })] }),
    );
    // Only the windows of one class differ, so there is at most one entry; without a difference
    // there is none, and the empty list stands in.
    expect(change?.fields ?? []).toEqual(fields);
  });
});
