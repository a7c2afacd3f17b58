import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { isOffered, isVisibleOnOutletChannel, type OutletChannelName } from '@meradin/domain/catalog/offered';
import { whatIsShort } from '@meradin/domain/catalog/whatIsShort';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { pickCategoryName } from '../api/catalog/categories';
import { dateNow } from '../api/http/serverClock';
import { atOnce, type Steps } from '../platform/steps';
import { bundleChoices } from './bundleChoices';
import type { CatalogMaps } from './catalogMaps';
import { type CatalogProduct, catalogProduct } from './catalogProduct';

export const ALL_CATEGORY_LABEL = 'Semua';
export const OTHER_CATEGORY_LABEL = 'Lainnya';

interface PassedThrough {
  /** From an earlier run: prices may have changed since. */
  stale?: boolean;
  /** Of everything that isn't archived, sold or not. */
  liveItemCount?: number;
}

/** What a till shows of the catalog. */
export interface CatalogView extends CatalogMaps, PassedThrough {
  products: readonly CatalogProduct[];
  /** Labels of the chips, the one for everything first. */
  cats: readonly string[];
  /** The chip of each product, by its id. */
  categoryById: ReadonlyMap<string, string>;
  categoryOptions: readonly { id: string; label: string }[];
}

export interface ProjectionOptions {
  outletId?: string | null;
  channel?: OutletChannelName | null;
  utcOffsetMin?: number;
  /** Items that the outlet's features are for, as long as it has them. */
  sells?: (item: CatalogItem) => boolean;
}

/** So many items between two moments at which others may work. */
const AT_A_TIME = 200;

export const projectCatalog = (...from: Parameters<typeof projecting>) => atOnce(projecting(...from));

export function* projecting(
  catalog: CatalogMaps & PassedThrough,
  locale: string,
  { outletId, channel, utcOffsetMin, sells }: ProjectionOptions = {},
): Steps<CatalogView> {
  const now = dateNow();
  const { itemsById, categoriesById } = catalog;
  const categoryOptions = [...categoriesById.values()]
    .sort((a, b) => a.display_order - b.display_order)
    .map((category) => ({ id: category.id, label: pickCategoryName(category, locale) }));
  const labelOf = new Map(categoryOptions.map(({ id, label }) => [id, label]));
  const labels = new Set(labelOf.values());

  const products: CatalogProduct[] = [];
  const categoryById = new Map<string, string>();
  // Of what isn't on the menu now: whether it is sold here at all.
  const [here, elsewhere] = [new Set<string>(), new Set<string>()];
  const offer = { outletId, utcOffsetMin, ...(channel && { channels: [channel] }) };
  let count = 0;
  for (const item of itemsById.values()) {
    if (++count % AT_A_TIME === 0) yield;
    if (!isOffered(item, now, offer)) {
      const isHere = isVisibleOnOutletChannel(item, outletId, channel);
      (isHere ? here : elsewhere).add(labelOf.get(item.category_id ?? '') ?? '');
      continue;
    }
    if (sells?.(item) === false) continue;
    const product = productOf(item, locale, now);
    const cantFill = isBundle(item) && whatIsShort(bundleChoices(item, itemsById, locale, now)) !== null;
    products.push(cantFill ? { ...product, cantFill } : product);
    const label = labelOf.get(item.category_id ?? '') ?? OTHER_CATEGORY_LABEL;
    categoryById.set(item.id, label);
    labels.add(label);
    here.add(label);
  }
  for (const label of elsewhere) if (!here.has(label)) labels.delete(label);
  return { ...catalog, products, categoryById, categoryOptions, cats: [ALL_CATEGORY_LABEL, ...labels] };
}

/** The tile of an item stays good for as long as the item is the same object. */
let tiles = new WeakMap<CatalogItem, CatalogProduct>();
let tilesLocale = '';

function productOf(item: CatalogItem, locale: string, now: Date): CatalogProduct {
  if (item.temp_out_until) return catalogProduct(item, locale, now);
  if (locale !== tilesLocale) {
    tiles = new WeakMap();
    tilesLocale = locale;
  }
  const known = tiles.get(item);
  if (known) return known;
  const made = catalogProduct(item, locale, now);
  tiles.set(item, made);
  return made;
}
