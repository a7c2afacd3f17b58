import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type {
  CatalogCategory,
  CatalogCategoryList,
  CategoryChange,
  NewCategory,
} from '@meradin/wire/catalog/categories';
import { apiFetch } from '../http/client';
import { JSON_HEADERS } from '../http/request';

/** Archived ones included. */
export async function fetchCategories(signal?: AbortSignal): Promise<CatalogCategory[]> {
  const options = { signal, revalidateBootReuse: true };
  return (await apiFetch<CatalogCategoryList>('/v1/categories', options)).categories;
}

export const createCategory = (body: NewCategory): Promise<CatalogCategory> =>
  apiFetch('/v1/categories', { method: 'POST', headers: JSON_HEADERS, body: JSON.stringify(body) });

export async function patchCategory(id: string, change: CategoryChange): Promise<void> {
  await apiFetch(`/v1/categories/${encodeURIComponent(id)}`, {
    method: 'PATCH',
    headers: JSON_HEADERS,
    body: JSON.stringify(change),
  });
}

export const pickCategoryName = (category: CatalogCategory, locale = 'id-ID'): string =>
  pickLocalized(category.name_localized, locale, category.id);
