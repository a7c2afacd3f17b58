/*
 * Checks the example sentence against sums worked out by hand, and the choice of the service that
 * it is told with. Both tests share one sample, so the result of the second is what the first puts
 * into words.
 */
import type { ItemMarginRow } from '@meradin/wire/reports/itemMargin';
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { dealExample, dearestInMaterials } from './dealExample';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
/**
 * Also the average of the two dye sizes further down: 300.000 of revenue and 64.000 of cost over 2
 * sold.
 */
const colour = { name: 'Warna', price: 150_000, materials: 32_000 };

// At 40% the bases are 150.000 - 15.000 - 32.000 = 103.000, then 118.000, then the full 150.000.
test.each([
  [true, true, 'Contoh Warna Rp 150.000, diskon Rp 15.000, bahan Rp 32.000: dapat Rp 41.200.'],
  [false, true, 'Contoh Warna Rp 150.000, bahan Rp 32.000: dapat Rp 47.200.'],
  [false, false, 'Contoh Warna Rp 150.000: dapat Rp 60.000.'],
])(
  'a deal after discounts %s and materials %s is told by an example',
  (afterDiscount, lessMaterials, said) => {
    const terms = { afterDiscount, lessMaterials };
    const text = dealExample({ kind: 'percent', value: 4_000 }, colour, terms, t);
    // The formatted amounts may hold no-break spaces, which the expected texts write as plain
    // ones.
    expect(text?.replaceAll('\u00a0', ' ')).toBe(said);
    expect(dealExample({ kind: 'fixed', value: 4_000 }, colour, terms, t)).toBeNull();
  },
);

test('materials are shown by the service that takes the most of them, all its sizes together', () => {
  const row = (item_variant_id: string, qty_sold: number, revenue_minor: number, cogs_minor: number) =>
    ({
      item_variant_id,
      qty_sold,
      revenue_minor,
      cogs_minor,
      estimated_cogs_minor: 0,
      cogs_status: 'costed',
    }) as ItemMarginRow;
  const items = new Map([
    ['short', { id: 'dye', name: 'Warna' }],
    ['long', { id: 'dye', name: 'Warna' }],
    ['cut', { id: 'cut', name: 'Potong' }],
  ]);
  const rows = [
    row('short', 1, 100_000, 20_000),
    row('long', 1, 200_000, 44_000),
    row('cut', 9, 450_000, 9_000),
  ];
  // The pomade costs 60.000 apiece but is missing from the map, so it can't win.
  expect(dearestInMaterials([...rows, row('pomade', 5, 400_000, 300_000)], items)).toEqual(colour);
  // A cost of 0 isn't worth showing, so there is no sample at all.
  expect(dearestInMaterials([row('cut', 1, 50_000, 0)], items)).toBeUndefined();
});
