import { useEffect, useMemo, useSyncExternalStore } from 'react';
import {
  BEST_SELLERS_REFRESH_MS,
  getCachedBestSellers,
  loadCachedBestSellers,
  refreshBestSellers,
  subscribeBestSellers,
} from '../../api/catalog/bestSellers';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import type { CatalogProduct } from '../../catalog/catalogProduct';

const SHOWN = 12;
/** Fewer are no help beside the whole menu. */
const LEAST = 4;
const NONE: readonly CatalogProduct[] = [];

/** A selection that helps: everything there is, or next to nothing, doesn't. */
export const asSelection = (
  best: readonly CatalogProduct[],
  products: readonly CatalogProduct[],
): readonly CatalogProduct[] => (best.length < LEAST || best.length === products.length ? NONE : best);

/** Of what can be sold now, what the outlet sells most of. */
export function useBestSellers(products: readonly CatalogProduct[]): readonly CatalogProduct[] {
  const outletId = useTillPairing()?.outletId ?? '';
  useEffect(() => {
    if (!outletId) return;
    const refresh = () => void refreshBestSellers(outletId);
    void loadCachedBestSellers(outletId).then(refresh);
    const timer = setInterval(refresh, BEST_SELLERS_REFRESH_MS);
    return () => clearInterval(timer);
  }, [outletId]);
  const ids = useSyncExternalStore(subscribeBestSellers, () => getCachedBestSellers(outletId));
  return useMemo(() => {
    if (!ids?.length) return NONE;
    const wanted = new Set(ids);
    const byId = new Map(products.filter(({ id }) => wanted.has(id)).map((product) => [product.id, product]));
    return ids.flatMap((id) => byId.get(id) ?? []).slice(0, SHOWN);
  }, [ids, products]);
}
