import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useEffect, useState } from 'react';
import { fetchVariants } from '../../../api/catalog/itemWrites';

/** Sizes that are no longer sold. The menu doesn't carry them, so they are asked for whenever the item changes. */
export function useArchivedSizes({ id, updated_at }: CatalogItem): readonly ItemVariant[] {
  const [sizes, setSizes] = useState<readonly ItemVariant[]>([]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another state of the item may have other sizes
  useEffect(() => {
    let isWanted = true;
    fetchVariants(id).then(
      (all) => isWanted && setSizes(all.filter(({ archived_at }) => archived_at)),
      // Without a connection nothing can be brought back anyway.
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, [id, updated_at]);
  return sizes;
}
