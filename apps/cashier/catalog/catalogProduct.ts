import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { serverPicture } from '../api/http/serverAddress';
import { gradientOf } from './gradients';

/** One tile of a sell grid. What doesn't apply is missing. */
export interface CatalogProduct {
  id: string;
  name: string;
  /** All that a search finds it by, in lower case: its names in all languages and its codes. */
  searchText: string;
  price: number;
  /** The colours behind its picture. */
  a: string;
  b: string;
  kind: string;
  isInventoryTracked: boolean;
  signature?: true;
  preorder?: true;
  minOrderQty?: number;
  imageUrl?: string;
  imageThumbUrl?: string;
  weightUnitLabel?: string;
  weightStepQty?: number;
  /** What it is priced by, where that isn't one of it. */
  perKg?: true;
  /** It costs at least its price. */
  priceIsMinimum?: true;
  sku?: string;
  barcode?: string;
  halalStatus?: string;
  containsPork?: true;
  containsAlcohol?: true;
  tempOutUntil?: string;
  tempOutReason?: string;
  /** A package of which too little is there to put one together. */
  cantFill?: true;
}

export function catalogProduct(item: CatalogItem, locale: string, now: Date): CatalogProduct {
  const [a, b] = item.image_ground ?? gradientOf(item.id);
  const product: CatalogProduct = {
    id: item.id,
    name: pickName(item, locale),
    searchText: searchTextOf(item),
    price: item.unit_price_minor,
    a,
    b,
    kind: item.kind,
    isInventoryTracked: item.is_inventory_tracked,
  };
  if (item.is_signature) product.signature = true;
  if (item.preorder_enabled && !item.dual_unit) product.preorder = true;
  if ((item.min_order_qty ?? 0) > 1) product.minOrderQty = item.min_order_qty;
  if (item.kind === 'weight') addWeight(product, item);
  if (item.price_basis === 'per_kg') product.perKg = true;
  if (item.price_is_minimum || (item.variants?.length ?? 0) > 1) product.priceIsMinimum = true;
  if (item.halal_status && item.halal_status !== 'unspecified') product.halalStatus = item.halal_status;
  if (item.contains_pork) product.containsPork = true;
  if (item.contains_alcohol) product.containsAlcohol = true;
  putText(product, 'imageUrl', item.image_url && serverPicture(item.image_url));
  putText(product, 'imageThumbUrl', item.image_thumb_url && serverPicture(item.image_thumb_url));
  putText(product, 'sku', item.sku);
  putText(product, 'barcode', item.barcode);
  if (isTempOutActive(item.temp_out_until, now)) {
    product.tempOutUntil = item.temp_out_until;
    putText(product, 'tempOutReason', item.temp_out_reason);
  }
  return product;
}

/** What is typed has no line breaks: nothing is found by the end of one text and the start of the next. */
const searchTextOf = ({ name_localized, sku, barcode, tags = [] }: CatalogItem): string =>
  [Object.values(name_localized).join(' '), sku, barcode, ...tags].filter(Boolean).join('\n').toLowerCase();

function addWeight(product: CatalogProduct, { weight_unit_label, weight_step_qty }: CatalogItem): void {
  if (weight_unit_label) product.weightUnitLabel = weight_unit_label;
  const step = Number.parseFloat(weight_step_qty ?? '');
  if (Number.isFinite(step) && step > 0) product.weightStepQty = step;
}

type TextField = 'imageUrl' | 'imageThumbUrl' | 'sku' | 'barcode' | 'tempOutReason';

function putText(product: CatalogProduct, field: TextField, text: string | null | undefined): void {
  const trimmed = text?.trim();
  if (trimmed) product[field] = trimmed;
}

/** Every field is a plain value, and one that is missing equals none. */
export const productEqual = (one: CatalogProduct, other: CatalogProduct): boolean =>
  one === other || (hasAllOf(one, other) && hasAllOf(other, one));

/** Thousands are compared at once: without a list of their fields it takes a fifth of the time. */
function hasAllOf(one: CatalogProduct, other: CatalogProduct): boolean {
  for (const field in other) {
    const name = field as keyof CatalogProduct;
    if (one[name] !== other[name]) return false;
  }
  return true;
}
