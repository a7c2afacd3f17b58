import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import { createStore, useStore } from '../../platform/createStore';

/** The names of a category as they are typed, by language. */
export interface CategoryForm {
  category: CatalogCategory;
  names: Readonly<Record<string, string>>;
  /** The category that it is a part of; "" for none. */
  parentId: string;
}

/** The list of categories that is open, and the one that is being changed: a tablet turns or locks meanwhile. */
const open = createStore<{ form?: CategoryForm } | null>(null, 'form');

export const useCategoryForm = () => useStore(open);
export const openCategories = () => open.set({});
export const closeCategories = () => open.set(null);
export const editCategory = (category: CatalogCategory) =>
  open.set({ form: { category, names: category.name_localized, parentId: category.parent_id ?? '' } });
export const placeCategory = (parentId: string) =>
  open.set((now) => (now?.form ? { form: { ...now.form, parentId } } : now));
/** Two translations may arrive at once: each adds to what stands there by then. */
export const nameCategory = (lang: string, text: string) =>
  open.set((now) =>
    now?.form ? { form: { ...now.form, names: { ...now.form.names, [lang]: text } } } : now,
  );
