import { guestSums } from '@meradin/domain/bill/guestSums';
import { promoNames } from '@meradin/domain/promo/promoNames';
import type { Names } from '@meradin/wire/catalog/items';
import type { ManualDiscount } from '../../cart/cart';
import type { SoldTotals } from '../../submit/promoWireFields';

export interface SumRow {
  kind:
    | 'subtotal'
    | 'promo'
    | 'discount'
    | 'tax'
    | 'service'
    | 'rounding'
    | 'tip'
    | 'delivery'
    | 'charges'
    | 'chargesTip'
    | 'taxWithin';
  /** Below zero for what is taken off. */
  amount: number;
  /** Of a tax. */
  code?: string;
  /** Of an offer, or of a discount that the business has a name for. */
  names?: Names;
}

const TAX_ORDER = ['PPN', 'PB1', 'PPN_BM'];
const rank = (code: string) => (TAX_ORDER.includes(code) ? TAX_ORDER.indexOf(code) : TAX_ORDER.length);

/** Everything that adds up to the rounded total; behind it the taxes that the other rows hold already. */
export function rincianRows(totals: SoldTotals, typed: ManualDiscount | null): SumRow[] {
  const { subtotal, promotions, discount, taxes } = guestSums(totals, totals.promo?.result.applied);
  const sorted = taxes.sort((a, b) => rank(a.code) - rank(b.code));
  const taxRows = (included: boolean, kind: SumRow['kind']) =>
    sorted
      .filter((tax) => tax.included === included)
      .map(({ code, amount }): SumRow => ({ kind, code, amount }));
  const rows: SumRow[] = [
    ...promotions.map(({ promotionId, amount }): SumRow => {
      const offer = totals.promo?.applied.find(({ id }) => id === promotionId);
      return { kind: 'promo', amount: -amount, ...(offer && { names: promoNames(offer.definition) }) };
    }),
    { kind: 'discount', amount: -discount, ...(typed?.presetId && { names: { 'id-ID': typed.reason } }) },
    ...taxRows(false, 'tax'),
    { kind: 'service', amount: totals.serviceCharge },
    { kind: 'rounding', amount: totals.totalRounded - totals.total },
    { kind: 'tip', amount: totals.tip },
    { kind: 'delivery', amount: totals.extra },
    ...taxRows(true, 'taxWithin'),
  ];
  return [{ kind: 'subtotal', amount: subtotal }, ...rows.filter(({ amount }) => amount !== 0)];
}

/** The foot has room for three: what is taken off and what is added stand for their parts. */
export function shortRows(rows: readonly SumRow[]): readonly SumRow[] {
  if (rows.length <= 3) return rows;
  const [subtotal, ...rest] = rows;
  const off = rest.filter(({ kind }) => kind === 'promo' || kind === 'discount');
  const charges = rest.filter((row) => !off.includes(row) && row.kind !== 'taxWithin');
  const hasTip = charges.some(({ kind }) => kind === 'tip');
  const together = (kind: SumRow['kind'], parts: readonly SumRow[]): readonly SumRow[] =>
    parts.length > 1 ? [{ kind, amount: parts.reduce((sum, { amount }) => sum + amount, 0) }] : parts;
  return [subtotal!, ...together('discount', off), ...together(hasTip ? 'chargesTip' : 'charges', charges)];
}
