/*
 * Derives the sorted, unarchived categories once for each list that the store holds, and gives
 * none while it has no lists.
 */
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import { useMemo } from 'react';
import { useStore } from '../../platform/createStore';
import { catalogLists } from '../catalogStore';

/**
 * `filter` makes a new array, so `sort` leaves the store's own in its order.
 */
const inOrder = (categories: readonly CatalogCategory[]): CatalogCategory[] =>
  categories.filter(({ archived_at }) => !archived_at).sort((a, b) => a.display_order - b.display_order);

/** As their chips stand above the menu. */
export function useMenuCategories(): readonly CatalogCategory[] {
  const all = useStore(catalogLists, (lists) => lists?.categories);
  return useMemo(() => inOrder(all ?? []), [all]);
}
