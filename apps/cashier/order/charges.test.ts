/*
 * Checks what a cart costs once service charge and taxes are laid on it. The cases change a few
 * fields of one outlet, sale or item; totalOf builds the tax context from them, and
 * computeCartTotals turns it and the single line into a total in rupiah. The last test looks at
 * the rates reported to the server instead, taken straight from an outlet.
 */
import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import type { TaxedItem } from '@meradin/domain/bill/taxContext';
import type { SalesPlatform } from '@meradin/domain/outlet/salesPlatforms';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { aCartLine } from './cartLine.fixture';
import type { OrderType } from './orderType';
import { taxRatesChargedFor } from './outletCharges';
import { taxContextForCart } from './taxContext';

const anOutlet = (more: Partial<Outlet> = {}): Outlet => ({
  id: 'tebet',
  name: 'Tebet',
  vertical: 'fnb',
  pb1_rate: '10',
  default_service_charge_pct: '5',
  tax_confirmed_at: null,
  pbjt_declined_at: null,
  hiburan_config: null,
  archived_at: null,
  ...more,
});
/**
 * The fixture makes open items, so the flag is taken back here, and the itemId ties the line to
 * its entry in items.
 */
const latte = aCartLine({ itemId: 'latte', isOpenItem: undefined, price: 40_000 });
const items = (more: Partial<TaxedItem> = {}) =>
  new Map([['latte', { id: 'latte', tax_inclusive: false, ...more }]]);

const totalOf = (
  outlet: Partial<Outlet>,
  { type = 'dinein', platform = null, item = {}, line = latte }: Partial<Sold> = {},
) => {
  const cart = { orderType: type, platform };
  const { total } = computeCartTotals(
    [line],
    taxContextForCart(cart, anOutlet(outlet), items(item), undefined),
  );
  return total;
};
interface Sold {
  type: OrderType;
  platform: SalesPlatform | null;
  item: Partial<TaxedItem>;
  line: typeof latte;
}

/** Its meals bear PB1 or PPN, not both. */
const sparing = { ppn_rate: '11', pb1_spares_ppn: true, pb1_off_order_types: ['takeaway'] };

// PB1 and service are both taken from the 40,000: 4,000 and 2,000 make 46,000. With
// ppn_on_service_charge, 11% is taken from 42,000 instead, which adds 4,620. A price that holds
// its 10% tax has a net of about 36,364, so 5% service adds 1,818 to the 40,000. With sparing, a
// meal taken away pays neither tax; with apply_pb1 false it bears PPN, 4,400 on top of 42,000.
test.each<[string, Partial<Outlet>, Partial<Sold>, number]>([
  ['service and PB1', {}, {}, 46_000],
  ['no PB1 on what is taken away', { pb1_off_order_types: ['takeaway'] }, { type: 'takeaway' }, 42_000],
  ['PB1 on the rest', { pb1_off_order_types: ['takeaway'] }, {}, 46_000],
  ['a list by the wire name of dining in', { pb1_off_order_types: ['dine_in'] }, {}, 42_000],
  ['no service on a platform', {}, { type: 'takeaway', platform: 'gofood' }, 44_000],
  ['unless listed', { service_on_platforms: ['gofood'] }, { platform: 'gofood' }, 46_000],
  ['an item without service', {}, { item: { apply_service_charge: false } }, 44_000],
  ['an item without PB1', {}, { item: { apply_pb1: false } }, 42_000],
  ['prices with their tax', {}, { item: { tax_inclusive: true } }, 41_818],
  ['luxury tax only where asked for', { ppn_bm_rate: '20' }, { item: { apply_ppn_bm: true } }, 54_000],
  ['PPN on the service charge', { ppn_rate: '11', pb1_rate: '0', ppn_on_service_charge: true }, {}, 46_620],
  [
    'an open item of a shop bears PPN but no PB1',
    { vertical: 'retail', ppn_rate: '11', default_service_charge_pct: '0' },
    { type: 'retail', line: aCartLine({ price: 40_000 }) },
    44_400,
  ],
  ['no PPN on a meal, though it bears no PB1 where it is taken away', sparing, { type: 'takeaway' }, 42_000],
  [
    'the same for a meal that no catalog has',
    sparing,
    { type: 'takeaway', line: aCartLine({ price: 40_000 }) },
    42_000,
  ],
  ['PPN on what never bears PB1', sparing, { type: 'takeaway', item: { apply_pb1: false } }, 46_400],
  ['nothing declared', { pb1_rate: undefined, default_service_charge_pct: undefined }, {}, 40_000],
  ['an unreadable rate', { pb1_rate: 'x' }, {}, 42_000],
])('charges %s', (_, outlet, sold, total) => {
  expect(totalOf(outlet, sold)).toBe(total);
});

test('tells the server the rates that it goes by', () => {
  // Rates go out in basis points, so 11 percent is 1,100; a missing or unreadable rate is sent as
  // 0.
  const outlet = anOutlet({ ppn_rate: '11', pb1_rate: undefined, ppn_bm_rate: 'x' });
  expect(taxRatesChargedFor(outlet)).toEqual({ ppn_bp: 1_100, pb1_bp: 0, ppn_bm_bp: 0 });
});
