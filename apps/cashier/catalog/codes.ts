import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import type { Steps } from '../platform/steps';
import type { CatalogView } from './projectCatalog';
import { putScanCode } from './scanCode';

export interface Coded {
  item: CatalogItem;
  size?: ItemVariant;
  /** It has no tile here or now. */
  isHidden?: true;
}

type Codes = ReadonlyMap<string, Coded>;
type Sold = Pick<CatalogView, 'itemsById' | 'categoryById'>;

const known = new WeakMap<Sold['itemsById'], { categoryById: Sold['categoryById']; codes: Codes }>();

/** So many items between two moments at which others may work. */
const AT_A_TIME = 500;

/** One map for each state of the catalog: a scan never searches through 20,000 items. */
export function* codesOf({ itemsById, categoryById }: Sold): Steps<Codes> {
  const made = known.get(itemsById);
  if (made?.categoryById === categoryById) return made.codes;
  const codes = new Map<string, Coded>();
  const items = [...itemsById.values()];
  const shown = items.filter(({ id }) => categoryById.has(id));
  const hidden = items.filter(({ id }) => !categoryById.has(id));
  let count = 0;
  // What can be sold has its code before what can't.
  for (const [goods, more] of [[shown], [hidden, { isHidden: true }]] as const) {
    for (const item of goods) {
      if (++count % AT_A_TIME === 0) yield;
      for (const code of [item.barcode, item.sku]) if (code) putScanCode(codes, code, { item, ...more });
    }
    for (const item of goods) {
      if (++count % AT_A_TIME === 0) yield;
      const sizes = (item.variants ?? []).filter(({ archived_at }) => !archived_at);
      for (const size of sizes) {
        if (!size.barcode && !size.sku) continue;
        const coded = { item, ...(sizes.length > 1 && { size }), ...more };
        for (const code of [size.barcode, size.sku]) putScanCode(codes, code, coded);
      }
    }
  }
  known.set(itemsById, { categoryById, codes });
  return codes;
}
