import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { PlannedPrice } from '@meradin/wire/catalog/plannedPrices';
import { useCallback, useEffect, useState } from 'react';
import { fetchPlannedPrices } from '../../../../api/catalog/itemWrites';

export interface PlannedPrices {
  prices: readonly PlannedPrice[];
  reload: () => Promise<void>;
}

/** Read again whenever the item changes: one of them may have applied. */
export function usePlannedPrices({ id, updated_at }: CatalogItem): PlannedPrices {
  const [prices, setPrices] = useState<readonly PlannedPrice[]>([]);
  const reload = useCallback(
    () =>
      fetchPlannedPrices(id).then(setPrices, () => {
        // Without a connection none can be planned either.
      }),
    [id],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: another state of the item may have other prices
  useEffect(() => {
    void reload();
  }, [reload, updated_at]);
  return { prices, reload };
}
