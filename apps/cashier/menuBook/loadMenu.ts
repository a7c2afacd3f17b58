/*
 * Gives the menu's items and categories from the stored catalog, or from the server when that has
 * no items, and runs the picture addresses through `serverPicture` on the way out. The stored
 * catalog is awaited before the store is read.
 */
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { fetchCategories } from '../api/catalog/categories';
import { fetchItems } from '../api/catalog/items';
import { serverPicture } from '../api/http/serverAddress';
import { catalogLists, showStoredCatalog } from '../catalog/catalogStore';

export interface Menu {
  items: readonly CatalogItem[];
  categories: readonly CatalogCategory[];
}

/** What the till knows already; a device that knows nothing yet asks the server. */
export async function loadMenu(): Promise<Menu> {
  await showStoredCatalog();
  const known = catalogLists.get();
  // An empty item list counts as knowing nothing: both lists are then fetched together, and if
  // either fetch fails, the whole load rejects.
  const { items, categories } = known?.items.length
    ? known
    : await Promise.all([fetchItems(), fetchCategories()]).then(([items, categories]) => ({
        items,
        categories,
      }));
  return { categories, items: items.map(withPictures) };
}

/** The page stands outside of the till's own address. */
const withPictures = (item: CatalogItem): CatalogItem =>
  item.image_url || item.image_thumb_url
    ? {
        ...item,
        ...(item.image_url && { image_url: serverPicture(item.image_url) }),
        ...(item.image_thumb_url && { image_thumb_url: serverPicture(item.image_thumb_url) }),
      }
    : item;
