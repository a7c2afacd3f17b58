/*
 * Turns a catalog item and one of its sizes into what a price label says, with the item's own
 * values wherever the size has none.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { formatWeighedRate } from '@meradin/domain/money/weighedRate';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { selectableVariants, variantLabel } from '../../catalog/variantLabel';
import { fmtIDR } from '../../kit/format/money';
import type { ItemLabel } from './itemLabel';

/** Of goods that are sold; others need no price on them. */
export function labelOf(
  item: CatalogItem | undefined,
  variantId: string,
  locale: string,
): ItemLabel | undefined {
  if (!item?.is_sellable) return undefined;
  const sizes = selectableVariants(item.variants ?? []);
  // An unknown id gives -1, so `size` is undefined and the item's values are used.
  const at = sizes.findIndex(({ id }) => id === variantId);
  const size = sizes[at];
  // `??` keeps a size's price of 0, which then prints no price; the `||` further down also passes
  // over empty texts.
  const price = size?.unit_price_minor ?? item.unit_price_minor;
  const priceText =
    item.kind === 'weight'
      ? formatWeighedRate(price, item.weight_unit_label?.trim() || 'gram')
      : fmtIDR(price);
  const sku = size?.sku || item.sku || '';
  const name = pickName(item, locale);
  return {
    name: size && sizes.length > 1 ? `${name} ${variantLabel(size, at, { locale })}` : name,
    priceText: price > 0 ? priceText : '',
    code: size?.barcode || item.barcode || sku,
    sku,
  };
}
