import type { CatalogProduct } from '../../catalog/catalogProduct';
import { ALL_CATEGORY_LABEL, type CatalogView } from '../../catalog/projectCatalog';
import { createStore, useStore } from '../../platform/createStore';

/** They stand among the categories; no name that somebody gives is like them. */
export const BEST_SELLERS = '★';
export const SOLD_OUT = '✕';

let searchInput: { focus: () => void } | null = null;

/** Which tiles the cashier wants to see. */
const filter = createStore({ category: ALL_CATEGORY_LABEL, query: '' });

export type SellFilter = ReturnType<typeof filter.get>;
export const getSellFilter = filter.get;
export const useSellFilter = () => useStore(filter);
export const useShownCategory = (): string => useStore(filter, ({ category }) => category);
export const showCategory = (category: string) => filter.set((now) => ({ ...now, category }));
export const searchMenu = (query: string) => filter.set((now) => ({ ...now, query }));
/** Takes out what a scanner has typed behind somebody's own words. */
export const unsearch = (code: string) =>
  filter.set((now) => (now.query.endsWith(code) ? { ...now, query: now.query.slice(0, -code.length) } : now));
/** Whoever sells by keyboard goes on typing there. */
export const writeInSearch = () => searchInput?.focus();
export const keepSearchInput = (input: typeof searchInput) => {
  searchInput = input;
};
/** The next guest wants something else, most often from the same shelf. */
export const startNewOrder = () => filter.set((now) => (now.query ? { ...now, query: '' } : now));

type Menu = Pick<CatalogView, 'products' | 'categoryById'>;

/** Whoever types on finds a part of this. */
let latest:
  | {
      menu: Menu;
      category: string;
      code: string;
      coded: string | undefined;
      found: readonly CatalogProduct[];
    }
  | undefined;

export function filterSellGrid(
  menu: Menu,
  category: string,
  query: string,
  /** The item whose code was typed, or that of one of its sizes. */
  coded?: string,
  /** No more than these first ones are wanted. */
  most?: number,
): readonly CatalogProduct[] {
  const { products, categoryById } = menu;
  const code = query.trim();
  const wanted = code.toLowerCase();
  const everything = category === ALL_CATEGORY_LABEL;
  if (everything && !wanted) return products;
  const isFound = (product: CatalogProduct) =>
    (everything || categoryById.get(product.id) === category) &&
    (!wanted || product.searchText.includes(wanted) || product.id === coded);
  const before =
    latest?.menu.categoryById === categoryById && latest.category === category ? latest : undefined;
  const goesOn = before && !coded && before.menu.products === products && code.includes(before.code);
  const among = goesOn ? before.found : products;
  if (most !== undefined) return firstOf(among, isFound, most);
  const found =
    !goesOn && before?.code === code && before.coded === coded
      ? foundAgain(products, before, isFound)
      : among.filter(isFound);
  latest = { menu: { products, categoryById }, category, code, coded, found };
  return found;
}

function firstOf(
  products: readonly CatalogProduct[],
  isFound: (product: CatalogProduct) => boolean,
  most: number,
): readonly CatalogProduct[] {
  const found: CatalogProduct[] = [];
  for (const product of products) {
    if (found.length === most) break;
    if (isFound(product)) found.push(product);
  }
  return found;
}

/** Of a menu that has changed, only what is new has to be looked at. */
function foundAgain(
  products: readonly CatalogProduct[],
  before: { menu: Menu; found: readonly CatalogProduct[] },
  isFound: (product: CatalogProduct) => boolean,
): readonly CatalogProduct[] {
  let last = 0;
  return products.filter((product, index) => {
    if (before.menu.products[index] !== product) {
      if (before.found[last] === before.menu.products[index]) last++;
      return isFound(product);
    }
    const wasFound = before.found[last] === product;
    if (wasFound) last++;
    return wasFound;
  });
}
