import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { aMenuItem } from '../../../till/menuItem.fixture';
import { type ItemDraft, toDraft } from '../itemDraft';
import { priceBreakdown } from './priceBreakdown';
import { listMarginPct, taxesOf } from './taxBasis';

const outlet = { ppn_rate: '11', pb1_rate: '10.00', ppn_bm_rate: null } as unknown as Outlet;
interface Charging {
  service?: string;
  stacked?: boolean;
}
const draft = (change: Partial<ItemDraft> = {}): ItemDraft => ({ ...toDraft(undefined, 'fnb'), ...change });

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

test('restaurant tax is no matter of a shop', () => {
  expect(taxesOf(outlet, 'retail').map(({ label }) => label)).toEqual(['PPN']);
});

test('the margin of an item is that of its price without taxes, if anybody knows them', () => {
  const soup = aMenuItem('Soto', 12_100, { unit_cost_minor: 4_000, tax_inclusive: true });
  expect(listMarginPct(soup, 'fnb', outlet)).toBe(60);
  expect(listMarginPct(soup, 'fnb', {} as Outlet)).toBeNull();
  expect(listMarginPct({ ...soup, unit_cost_minor: 0 }, 'fnb', outlet)).toBeNull();
});
