/*
 * Pins down the sums a guest pays and the margins an owner sees, with taxes on top of the price or
 * within it. The cases run real drafts through priceBreakdown and listMarginPct, with outlets that
 * carry only the fields the tax rules read. One outlet charges PPN and PB1, the other PPN and an
 * entertainment tax by category.
 */
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { aMenuItem } from '../../../till/menuItem.fixture';
import { type ItemDraft, toDraft } from '../itemDraft';
import { listMarginPct } from './netOfPrice';
import { priceBreakdown } from './priceBreakdown';
import { taxesOf } from './taxBasis';

const outlet = { ppn_rate: '11', pb1_rate: '10.00', ppn_bm_rate: null } as unknown as Outlet;
interface Charging {
  service?: string;
  stacked?: boolean;
}
const draft = (change: Partial<ItemDraft> = {}): ItemDraft => ({ ...toDraft(undefined, 'fnb'), ...change });

// With both taxes on top, 10,000 bears 1,100 and 1,000, which makes 12,100. Stacked, the 10 %
// falls on 10,500, price and service together, which makes 11,550.
test.each([
  ['taxes on top', false, {}, {}, 12_100],
  ['one of them', false, { applyPpn: false }, {}, 11_000],
  ['taxes within the price', true, {}, {}, 10_000],
  ['none', false, { applyPpn: false, applyPb1: false }, {}, 10_000],
  // 9.091 without the tax, and 5 % of that.
  ['service on top of a price with its tax', true, { applyPpn: false }, { service: '5' }, 10_455],
  ['tax on the service too', false, { applyPpn: false }, { service: '5', stacked: true }, 11_550],
  ['no service where the item has none', true, { applyServiceCharge: false }, { service: '5' }, 10_000],
])('a guest pays %s', (_, isInclusive, change, { service, stacked }: Charging, paid) => {
  const charging = {
    ...outlet,
    default_service_charge_pct: service,
    tax_stacking_mode: stacked ? 'stacked' : 'parallel',
  } as Outlet;
  expect(priceBreakdown(10_000, draft(change), isInclusive, charging).total).toBe(paid);
});

/**
 * Rates are in hundredths of a percent: 4_000 is 40 %, keyed by category id.
 */
const config = { version: 1, rates: { spa: 4_000 }, include_goods: false, ppn_on_hiburan_lines: false };
const spa = { ppn_rate: '11', modules: ['pajak_hiburan'], hiburan_config: config } as unknown as Outlet;
const menu = { categories: [{ id: 'spa' }] as CatalogCategory[], knownItemsById: new Map() };

test('a massage bears the entertainment tax of its category, and no PPN', () => {
  const pays = (change: Partial<ItemDraft>) =>
    priceBreakdown(150_000, draft({ kind: 'service', ...change }), false, spa, menu).total;
  // 150,000 and 40 % of it make 210,000. The category without a rate falls back to PPN: 150,000
  // and 11 % make 166,500.
  expect(pays({ categoryId: 'spa' })).toBe(210_000);
  expect(pays({ categoryId: 'oil' })).toBe(166_500);
});

// The outlet does have a PB1 rate; it is the vertical that leaves it out.
test('restaurant tax is no matter of a shop', () => {
  expect(taxesOf(outlet, 'retail').map(({ label }) => label)).toEqual(['PPN']);
});

test('the margin of an item is that of its price without taxes, if anybody knows them', () => {
  const soup = aMenuItem('Soto', 12_100, { unit_cost_minor: 4_000, tax_inclusive: true });
  // 12,100 holds 21 % of tax, so 10,000 is left; less a cost of 4,000, that is 60 %.
  expect(listMarginPct(soup, 'fnb', outlet, menu)).toBe(60);
  // An outlet without any rate field counts as unknown, which gives null and not a margin free of
  // tax.
  expect(listMarginPct(soup, 'fnb', {} as Outlet, menu)).toBeNull();
  expect(listMarginPct({ ...soup, unit_cost_minor: 0 }, 'fnb', outlet, menu)).toBeNull();
});

test('what a massage earns is without the entertainment tax in its price, and with all of a price that bears it on top', () => {
  const massage = { kind: 'service', category_id: 'spa', unit_cost_minor: 100_000 } as const;
  const earns = (tax_inclusive: boolean) =>
    listMarginPct(aMenuItem('Pijat', 225_000, { ...massage, tax_inclusive }), 'service', spa, menu);
  // 225,000 / 1.4 leaves about 160,714, of which 60,714 is earned. With the tax on top all 225,000
  // stays, and 125,000 of it is earned.
  expect(earns(true)).toBeCloseTo(37.8, 1);
  expect(earns(false)).toBeCloseTo(55.6, 1);
});
