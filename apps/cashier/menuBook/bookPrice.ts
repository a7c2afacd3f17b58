/*
 * Works out the price that the book prints for an item and the prices its order fields carry. Both
 * go through tablePrice, so the printed and the ordered price start from the same channel.
 */
import { formatNumber } from '@meradin/domain/money/formatIDR';
import { weighedRate } from '@meradin/domain/money/weighedRate';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { selectableVariants } from '../catalog/variantLabel';
import { resolveChannelBasePrice } from '../order/itemPrice';

/** Guests sit at a table: the book has the prices that a cashier's tap gives there. */
export const tablePrice = (item: CatalogItem, size?: ItemVariant): number =>
  resolveChannelBasePrice(item, 'dinein', size);

export const isWeighed = ({ kind, price_basis }: CatalogItem): boolean =>
  kind === 'weight' || price_basis === 'per_kg';

export const liveSizes = (item: CatalogItem) => selectableVariants(item.variants ?? []);

/** As the book writes it: "24.000", "/kg", and whether others cost more. */
export function bookPrice(item: CatalogItem): { price: string | null; unit: string | null; from: boolean } {
  // Without a usable base price nothing is printed, not even a unit.
  if (!Number.isFinite(item.unit_price_minor)) return { price: null, unit: null, from: false };
  // An item of kind weight has one rate, so its sizes are ignored.
  const sizes = item.kind === 'weight' ? [] : liveSizes(item);
  const prices = sizes.length > 1 ? sizes.map((size) => tablePrice(item, size)) : [tablePrice(item)];
  const lowest = Math.min(...prices);
  // Sizes at 18000 and 24000 print the lower with `from` true; two at 20000 leave it false.
  const from = item.price_is_minimum === true || prices.some((price) => price !== lowest);
  if (item.kind === 'weight' && item.weight_unit_label) {
    const { price, per } = weighedRate(lowest, item.weight_unit_label);
    return { price: formatNumber(price), unit: per ? `/${per}` : null, from };
  }
  return { price: formatNumber(lowest), unit: item.price_basis === 'per_kg' ? '/kg' : null, from };
}
