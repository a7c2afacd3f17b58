import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useMemo } from 'react';
import { fetchVariants } from '../../../api/catalog/itemWrites';
import { useFetched } from '../../../kit/load/useFetched';

/** Sizes that are no longer sold. The menu doesn't carry them, so they are asked for whenever the item changes. */
export function useArchivedSizes({ id, updated_at }: CatalogItem): readonly ItemVariant[] {
  const all = useFetched(() => fetchVariants(id), [id, updated_at]);
  return useMemo(() => (all ?? []).filter(({ archived_at }) => archived_at), [all]);
}
