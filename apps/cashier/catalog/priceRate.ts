import { weighedRate } from '@meradin/domain/money/weighedRate';
import type { CatalogProduct } from './catalogProduct';

/** The price of what is weighed, with how much of it that buys; missing for pieces. */
export function priceRate(
  { perKg, kind, weightUnitLabel }: Pick<CatalogProduct, 'perKg' | 'kind' | 'weightUnitLabel'>,
  price: number,
): { price: number; per: string } | undefined {
  if (perKg) return { price, per: 'kg' };
  return kind === 'weight' ? weighedRate(price, weightUnitLabel ?? 'gram') : undefined;
}
