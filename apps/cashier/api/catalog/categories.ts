/*
 * Reads and changes categories over HTTP, one request for each call. It keeps no list of its own,
 * so after a change the caller has to fetch the categories again or alter its own copy.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type {
  CatalogCategory,
  CatalogCategoryList,
  CategoryChange,
  NewCategory,
} from '@meradin/wire/catalog/categories';
import { apiFetch, apiSend } from '../http/client';

/** Archived ones included. */
export async function fetchCategories(signal?: AbortSignal): Promise<CatalogCategory[]> {
  const options = { signal, revalidateBootReuse: true };
  return (await apiFetch<CatalogCategoryList>('/v1/categories', options)).categories;
}

export const createCategory = (body: NewCategory): Promise<CatalogCategory> =>
  apiSend('POST', '/v1/categories', body);

/**
 * Answers with nothing, even if the server sends the changed category back. The id is encoded so
 * that a slash in it can't lead to another path.
 */
export async function patchCategory(id: string, change: CategoryChange): Promise<void> {
  await apiSend('PATCH', `/v1/categories/${encodeURIComponent(id)}`, change);
}

export const pickCategoryName = (category: CatalogCategory, locale = 'id-ID'): string =>
  pickLocalized(category.name_localized, locale, category.id);
