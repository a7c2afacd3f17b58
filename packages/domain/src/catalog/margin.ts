import type { MoneyMinor } from '../money/amounts.ts';
import { extractInclusiveTax } from '../money/percent.ts';

/** What taxes say about a price. */
export interface TaxBasis {
  /** The price holds the taxes already. */
  inclusive: boolean;
  /** Those that apply, in basis points. */
  ratesBp: readonly number[];
  /** The outlet's rates have been read. */
  known: boolean;
}

/** What is left of a price once the taxes are paid; null while nobody can tell. */
export function netPrice(price: MoneyMinor, { inclusive, ratesBp, known }: TaxBasis): MoneyMinor | null {
  if (!inclusive || price <= 0) return price;
  if (!known) return null;
  const bp = ratesBp.reduce((sum, rate) => sum + rate, 0);
  return extractInclusiveTax(price, bp, 'half_up').base;
}

/** What one earns, and how much of its price that is in percent. Null without a cost. */
export function editorMargin(
  net: MoneyMinor,
  cost: MoneyMinor,
): { pct: number; profitMinor: MoneyMinor } | null {
  if (!(cost > 0 && net > 0)) return null;
  return { pct: ((net - cost) / net) * 100, profitMinor: net - cost };
}
