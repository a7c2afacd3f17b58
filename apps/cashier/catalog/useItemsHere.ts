import { isSoldAtOutlet } from '@meradin/domain/catalog/offered';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useMemo } from 'react';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useCatalog } from './useCatalog';

/** Everything that this till's outlet sells at some time, for lists beside the tiles. */
export function useItemsHere(): readonly CatalogItem[] {
  const { items } = useCatalog();
  const outlet = useTillOutlet();
  return useMemo(() => items.filter((item) => isSoldAtOutlet(item, outlet)), [items, outlet]);
}
