import { createStore, useStore } from '../platform/createStore';
import type { Menu, MenuProduct } from './menu';

/** Which tiles the cashier wants to see. An empty category is all of them. */
const filter = createStore({ category: '', query: '' });

export const useSellFilter = () => useStore(filter);
export const showCategory = (category: string) => filter.set((now) => ({ ...now, category }));
export const searchMenu = (query: string) => filter.set((now) => ({ ...now, query }));
/** The next guest wants something else, most often from the same shelf. */
export const clearSearch = () => filter.set((now) => (now.query ? { ...now, query: '' } : now));

export function filterMenu(
  { products, categoryById }: Pick<Menu, 'products' | 'categoryById'>,
  category: string,
  query: string,
): readonly MenuProduct[] {
  const wanted = query.trim().toLowerCase();
  if (!category && !wanted) return products;
  return products.filter(
    (product) =>
      (!category || categoryById.get(product.id) === category) &&
      (!wanted ||
        product.searchText.includes(wanted) ||
        product.sku?.toLowerCase().includes(wanted) ||
        product.barcode?.includes(query.trim())),
  );
}
