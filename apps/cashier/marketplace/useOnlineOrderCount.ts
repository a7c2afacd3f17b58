import { useSyncExternalStore } from 'react';
import { peekMarketplaceCount, subscribeMarketplaceCount } from '../api/marketplace/marketplaceOrders';
import { useMarketplaceOutlet } from './useMarketplaceOutlet';

/** How many online orders wait for somebody; null where no shop is connected, and no way leads to them. */
export function useOnlineOrderCount(): number | null {
  const outletId = useMarketplaceOutlet();
  const read = () => (outletId ? peekMarketplaceCount(outletId) : undefined);
  const known = useSyncExternalStore(subscribeMarketplaceCount, read);
  return known && known.shops > 0 ? known.count : null;
}
