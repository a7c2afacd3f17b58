/*
 * Fetches the tax categories and keeps them in a file cache. The list is taken out of the answer's
 * `tax_categories` here, so callers and the cache deal with a plain array.
 */
import type { TaxCategory, TaxCategoryList } from '@meradin/wire/outlet/taxCategories';
import { createFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

const cache = createFileCache<TaxCategory[]>({ name: 'taxcategories', field: 'taxCategories' });

export const fetchTaxCategories = async (): Promise<TaxCategory[]> =>
  (await apiFetch<TaxCategoryList>('/v1/tax-categories')).tax_categories;

export const loadCachedTaxCategories = cache.load;
export const saveCachedTaxCategories = cache.save;
export const clearTaxCategoriesCache = cache.clear;
export const refreshTaxCategoriesCache = () => cache.refresh(fetchTaxCategories);
