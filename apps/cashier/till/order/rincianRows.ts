import type { CartTotals } from '@meradin/domain/bill/cartTotals';

export interface SumRow {
  kind: 'subtotal' | 'discount' | 'tax' | 'service' | 'rounding' | 'tip' | 'delivery' | 'charges';
  /** Below zero for what is taken off. */
  amount: number;
  /** Of a tax. */
  code?: string;
}

const TAX_ORDER = ['PPN', 'PB1', 'PPN_BM'];
const rank = (code: string) => (TAX_ORDER.includes(code) ? TAX_ORDER.indexOf(code) : TAX_ORDER.length);

/** Everything that adds up to the rounded total. */
export function rincianRows(totals: CartTotals): SumRow[] {
  const taxes = [...totals.taxByCode]
    .sort(([a], [b]) => rank(a) - rank(b))
    .map(([code, amount]): SumRow => ({ kind: 'tax', code, amount }));
  const rows: SumRow[] = [
    { kind: 'discount', amount: -totals.discount },
    ...taxes,
    { kind: 'service', amount: totals.serviceCharge },
    { kind: 'rounding', amount: totals.totalRounded - totals.total },
    { kind: 'tip', amount: totals.tip },
    { kind: 'delivery', amount: totals.extra },
  ];
  return [{ kind: 'subtotal', amount: totals.subtotal }, ...rows.filter(({ amount }) => amount !== 0)];
}

/** The foot has room for three: what is taken off and what is added stand for their parts. */
export function shortRows(rows: readonly SumRow[]): readonly SumRow[] {
  if (rows.length <= 3) return rows;
  const [subtotal, ...rest] = rows;
  const sumOf = (kind: SumRow['kind'], parts: readonly SumRow[]): SumRow[] =>
    parts.length ? [{ kind, amount: parts.reduce((sum, { amount }) => sum + amount, 0) }] : [];
  return [
    subtotal!,
    ...sumOf(
      'discount',
      rest.filter(({ kind }) => kind === 'discount'),
    ),
    ...sumOf(
      'charges',
      rest.filter(({ kind }) => kind !== 'discount'),
    ),
  ];
}
