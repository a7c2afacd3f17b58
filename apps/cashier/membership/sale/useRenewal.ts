import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useCallback } from 'react';
import { useItemsHere } from '../../catalog/useItemsHere';

/** What members buy here to go on: their own plan while it is sold, else the one that has taken its place. */
export function renewalOf(
  planItemId: string | null | undefined,
  sold: readonly CatalogItem[],
): CatalogItem | undefined {
  const own = sold.find(({ id }) => id === planItemId);
  if (own || !planItemId) return own;
  const heirs = sold.filter(({ member }) => member?.renews_from?.includes(planItemId));
  // Of several, only they know which one they want.
  return heirs.length === 1 ? heirs[0] : undefined;
}

export function useRenewal(): (planItemId: string | null | undefined) => CatalogItem | undefined {
  const sold = useItemsHere();
  return useCallback((planItemId) => renewalOf(planItemId, sold), [sold]);
}
