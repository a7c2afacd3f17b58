import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { aMenuItem } from '../../../till/menuItem.fixture';
import { type ItemDraft, toDraft } from '../itemDraft';
import { listMarginPct, priceWithTaxes, taxBasisOf, taxesOf } from './taxBasis';

const outlet = { ppn_rate: '11', pb1_rate: '10.00', ppn_bm_rate: null } as unknown as Outlet;
const draft = (change: Partial<ItemDraft> = {}): ItemDraft => ({ ...toDraft(undefined, 'fnb'), ...change });

test.each([
  ['on top, both', draft({ taxInclusiveMode: 'exclusive' }), 12_100],
  ['on top, one of them', draft({ applyPpn: false }), 11_000],
  ['within the price', draft({ taxInclusiveMode: 'inclusive' }), 10_000],
  ['none', draft({ applyPpn: false, applyPb1: false }), 10_000],
])('a guest pays taxes %s', (_, item, paid) => {
  expect(priceWithTaxes(10_000, taxBasisOf(item, 'fnb', outlet, false))).toBe(paid);
});

test('restaurant tax is no matter of a shop', () => {
  expect(taxesOf(outlet, 'retail').map(({ label }) => label)).toEqual(['PPN']);
});

test('the margin of an item is that of its price without taxes, if anybody knows them', () => {
  const soup = aMenuItem('Soto', 12_100, { unit_cost_minor: 4_000, tax_inclusive: true });
  expect(listMarginPct(soup, 'fnb', outlet)).toBe(60);
  expect(listMarginPct(soup, 'fnb', {} as Outlet)).toBeNull();
  expect(listMarginPct({ ...soup, unit_cost_minor: 0 }, 'fnb', outlet)).toBeNull();
});
