/*
 * Checks entertainment tax all the way from an outlet's config to the bill, and also whether a
 * package counts as only partly taxed. `billOf` makes a context for a single line of 150,000 and
 * has the cart totalled with it, so the rows of the first table test rules, rates and sums
 * together. The items are priced without tax, so what is charged shows in the total.
 */
import { expect, test } from 'vitest';
import { computeCartTotals } from './cartTotals.ts';
import { makeTaxContext, type TaxedItem } from './taxContext.ts';
import { type HiburanConfig, isPartlyTaxed, ticketHiburan } from './ticketHiburan.ts';

/**
 * `version` has to be above 0, or the config counts as not set. A rate of 4,000 basis points is 40
 * %, which makes 60,000 of 150,000.
 */
const config: HiburanConfig = {
  version: 1,
  rates: { pijat: 4_000 },
  include_goods: false,
  ppn_on_hiburan_lines: false,
  on_service_charge: true,
  on_paket_sale: true,
};
const categories = [{ id: 'pijat' }, { id: 'pijat-kaki', parent_id: 'pijat' }, { id: 'produk' }];
/**
 * `sepuluh` holds two services of one rate, `campur` one with a rate and one without. Neither has
 * a category, so a rate can come only from what they hold.
 */
const items = new Map<string, TaxedItem>(
  [
    { id: 'pijat', kind: 'service', category_id: 'pijat' },
    { id: 'kaki', kind: 'service', category_id: 'pijat-kaki' },
    { id: 'minyak', kind: 'good', category_id: 'pijat' },
    { id: 'potong', kind: 'service', category_id: 'produk' },
    { id: 'bulanan', kind: 'member', category_id: 'pijat' },
    { id: 'sepuluh', kind: 'paket', paket: { contents: [{ item_id: 'pijat' }, { item_id: 'kaki' }] } },
    { id: 'campur', kind: 'paket', paket: { contents: [{ item_id: 'pijat' }, { item_id: 'potong' }] } },
  ].map((item) => [item.id, { ...item, tax_inclusive: false }]),
);

const spa = { vertical: 'service', ppn_rate: '11' } as const;

function billOf(
  itemId: string,
  {
    more = {},
    outlet = {},
    off = false,
  }: { more?: Partial<HiburanConfig>; outlet?: object; off?: boolean } = {},
) {
  const here = { ...spa, ...outlet, modules: off ? [] : ['pajak_hiburan'] };
  const hiburan = ticketHiburan({ ...here, hiburan_config: { ...config, ...more } }, () => categories);
  const line = { id: '1', itemId, qty: 1, price: 150_000 };
  const { total, taxByCode } = computeCartTotals([line], makeTaxContext(items, here, undefined, hiburan));
  return { total, ...Object.fromEntries(taxByCode) };
}

// The last row in steps: the service charge is 10 % of 150,000, so 15,000; 40 % of 165,000 is
// 66,000; together 231,000. Where entertainment tax doesn't apply, PPN of 11 % gives 16,500 and a
// total of 166,500.
test.each([
  ['its own category', 'pijat', {}, { total: 210_000, PAJAK_HIBURAN: 60_000 }],
  ['a lower rate', 'pijat', { more: { rates: { pijat: 3_500 } } }, { total: 202_500, PAJAK_HIBURAN: 52_500 }],
  ['a category below it', 'kaki', {}, { total: 210_000, PAJAK_HIBURAN: 60_000 }],
  ['PPN as well', 'pijat', { more: { ppn_on_hiburan_lines: true } }, { total: 226_500, PPN: 16_500 }],
  ['a membership', 'bulanan', {}, { total: 210_000, PAJAK_HIBURAN: 60_000 }],
  ['no goods', 'minyak', {}, { total: 166_500, PPN: 16_500 }],
  ['unless they are included', 'minyak', { more: { include_goods: true } }, { PAJAK_HIBURAN: 60_000 }],
  ['nothing of another category', 'potong', {}, { total: 166_500, PPN: 16_500 }],
  ['a package like its contents', 'sepuluh', {}, { PAJAK_HIBURAN: 60_000 }],
  ['no package whose contents differ', 'campur', {}, { total: 166_500 }],
  ['no package where only its use counts', 'sepuluh', { more: { on_paket_sale: false } }, { total: 166_500 }],
  ['nothing once it is off', 'pijat', { off: true }, { total: 166_500, PPN: 16_500 }],
  [
    'the service charge of the line',
    'pijat',
    { outlet: { default_service_charge_pct: '10', ppn_on_service_charge: false } },
    { total: 231_000, PAJAK_HIBURAN: 66_000 },
  ],
])('entertainment tax is charged on %s', (_case, item, how, bill) => {
  expect(billOf(item, how)).toMatchObject(bill);
});

test.each([
  ['holds a taxed service beside another', ['pijat', 'potong'], {}, true],
  ['holds only taxed ones', ['pijat', 'kaki'], {}, false],
  ['holds none', ['potong'], {}, false],
  ['has a rate of its own', ['pijat', 'potong'], { produk: 0 }, false],
])('whoever makes a package that %s', (_, held, rates, isTold) => {
  const outlet = {
    modules: ['pajak_hiburan'],
    hiburan_config: { ...config, rates: { pijat: 4_000, ...rates } },
  };
  // The package itself lies in `produk`, which has no rate until the last row gives it 0. That
  // counts as a rate of its own, so nothing is told any more.
  const paket = { contents: held.map((item_id) => ({ item_id })) };
  const work = { item: { category_id: 'produk', paket }, itemOf: (id: string) => items.get(id) };
  expect(isPartlyTaxed(ticketHiburan(outlet, () => categories)!, work)).toBe(isTold);
});
