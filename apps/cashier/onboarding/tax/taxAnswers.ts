import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { percentOf } from '@meradin/domain/bill/outletCharges';
import { makeTaxContext, type RoundingTenant } from '@meradin/domain/bill/taxContext';
import type { Outlet, OutletChange } from '@meradin/wire/outlet/outlets';
import type { TenantChange } from '@meradin/wire/outlet/tenant';

/** Whether the prices of the menu hold the tax, it comes on top, or there is none. */
export const TAX_ANSWERS = ['inclusive', 'added', 'none'] as const;
export type TaxAnswer = (typeof TAX_ANSWERS)[number];

const USUAL = {
  pb1_rate: { code: 'PB1', rate: '10.00' },
  ppn_rate: { code: 'PPN', rate: '11.00' },
} as const;

/** Meals bear the tax of their region, everything else PPN. */
const rateFieldOf = ({ vertical }: Outlet) => (vertical === 'fnb' ? 'pb1_rate' : 'ppn_rate');

/** The tax that is asked about, with the outlet's own rate where it has one. */
export function askedTax(outlet: Outlet): { code: 'PB1' | 'PPN'; rate: string } {
  const field = rateFieldOf(outlet);
  const own = outlet[field];
  return { code: USUAL[field].code, rate: own && percentOf(own) > 0 ? own : USUAL[field].rate };
}

/** Null while nobody has answered. */
export function currentTaxAnswer(outlet: Outlet, isInclusive: boolean): TaxAnswer | null {
  if (outlet.tax_confirmed_at === null) return null;
  if (percentOf(outlet[rateFieldOf(outlet)]) === 0) return 'none';
  return isInclusive ? 'inclusive' : 'added';
}

/** What an answer changes at the outlet and in the whole business. */
export function taxAnswerChange(
  outlet: Outlet,
  answer: TaxAnswer,
): { outlet: Pick<OutletChange, 'pb1_rate' | 'ppn_rate' | 'tax_confirmed'>; tenant: TenantChange } {
  const field = rateFieldOf(outlet);
  return {
    outlet: {
      [field]: answer === 'none' ? '0.00' : askedTax(outlet).rate,
      // A café that became a service still has the tax on meals.
      ...(field === 'ppn_rate' && percentOf(outlet.pb1_rate) > 0 && { pb1_rate: '0.00' }),
      tax_confirmed: true,
    },
    tenant: {
      ...(field === 'ppn_rate' && { is_pkp: answer !== 'none' }),
      ...(answer !== 'none' && { item_tax_inclusive_default: answer === 'inclusive' }),
    },
  };
}

/** What somebody pays for one item of this price, and how much of it is the tax that was asked about. */
export function paidFor(
  outlet: Outlet,
  price: number,
  isInclusive: boolean,
  tenant?: RoundingTenant,
): { total: number; tax: number } {
  const line = { id: 'sample', itemId: 'sample', name: '', qty: 1, price };
  const items = new Map([['sample', { id: 'sample', tax_inclusive: isInclusive }]]);
  const { totalRounded, taxByCode } = computeCartTotals([line], makeTaxContext(items, outlet, tenant));
  return { total: totalRounded, tax: taxByCode.get(askedTax(outlet).code) ?? 0 };
}

/** The same as it will be with an answer. */
export const paidWith = (outlet: Outlet, answer: TaxAnswer, price: number, tenant?: RoundingTenant) =>
  paidFor({ ...outlet, ...taxAnswerChange(outlet, answer).outlet }, price, answer !== 'added', tenant);
