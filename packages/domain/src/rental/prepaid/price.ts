import { applyExclusiveTax, extractInclusiveTax } from '../../money/percent.ts';
import { fixedRateOf } from '../bill/fixedRate.ts';
import type { RentalConfig, RentalKuotaProduct } from '../config.ts';
import { includesTax, pajakHiburanOf } from '../session/snapshot.ts';

export interface PrepaidPrice {
  /** Without the tax, which is paid with the hours: playing them bears none. */
  net: number;
  tax: number;
  taxBp: number;
  taxRateFixed: string;
}

/** What prepaid time costs at an outlet; null where nobody has set what it is for, or how it is taxed. */
export function prepaidPrice(
  config: RentalConfig,
  outletId: string,
  { price, kelas_id }: Pick<RentalKuotaProduct, 'price' | 'kelas_id'>,
): PrepaidPrice | null {
  const kelas = config.kelas.find(({ id }) => id === kelas_id);
  const category = config.categories.find(({ id }) => id === kelas?.category_id);
  const outlet = config.outlets.find(({ id }) => id === outletId);
  if (!category || !outlet) return null;
  try {
    const taxBp = pajakHiburanOf(outlet, category.id);
    const withTax = includesTax(config, category) ? extractInclusiveTax : applyExclusiveTax;
    const { base: net, tax } = withTax(price, taxBp, 'half_up');
    return { net, tax, taxBp, taxRateFixed: fixedRateOf(taxBp) };
  } catch {
    return null;
  }
}
