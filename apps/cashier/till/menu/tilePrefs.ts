import { useBoolPref, useStrPref } from '../../api/outlet/settingsPrefs';
import type { CatalogProduct } from '../../catalog/catalogProduct';
import { useTillKind } from '../../order/tillKind';

const LAYOUTS = ['card', 'list'] as const;
const SORTS = ['manual', 'alpha', 'popular'] as const;
export type TileSort = (typeof SORTS)[number];

/** How this device shows what is sold. A shop has too many goods for large tiles. */
export const useTileLayout = () =>
  useStrPref<(typeof LAYOUTS)[number]>(
    'phone.menuLayout',
    useTillKind().hasLowTiles ? 'list' : 'card',
    LAYOUTS,
  );
const COLUMNS = ['auto', '2', '3', '4', '5'] as const;
/** Of cards; rows are as many as fit. */
export const useTileColumns = () =>
  useStrPref<(typeof COLUMNS)[number]>('phone.menuColumns', 'auto', COLUMNS);
export const useTileSort = () => useStrPref<TileSort>('phone.menuSort', 'manual', SORTS);
export const useTilePhotos = () => useBoolPref('phone.menuPhotos', true);
export const useTilePrices = () => useBoolPref('phone.menuPrice', true);
export const useTileStock = () => useBoolPref('phone.menuStock', true);
const HIDE_SOLD_OUT_PREF = 'stock.hideSoldOut';
export const useHideSoldOut = () => useBoolPref(HIDE_SOLD_OUT_PREF, false);

/** As the menu has them, by name, or what the house is known for and sells best before all else. */
export function sortTiles(
  products: readonly CatalogProduct[],
  sort: TileSort,
  best: readonly CatalogProduct[],
): readonly CatalogProduct[] {
  if (sort === 'alpha') return [...products].sort((a, b) => a.name.localeCompare(b.name));
  if (sort === 'manual') return products;
  const rank = new Map(best.map(({ id }, at) => [id, at]));
  const rankOf = ({ id, signature }: CatalogProduct) =>
    (rank.get(id) ?? best.length) - (signature ? products.length : 0);
  return [...products].sort((a, b) => rankOf(a) - rankOf(b));
}
