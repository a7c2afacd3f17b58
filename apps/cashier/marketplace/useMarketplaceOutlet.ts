import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useCan } from '../session/permissions/useCan';

/** The outlet whose online orders this person packs. Only shops sell on marketplaces. */
export function useMarketplaceOutlet(): string | undefined {
  const outlet = useTillOutlet();
  const mayPack = useCan('marketplace.orders.process');
  return mayPack && outlet?.vertical === 'retail' ? outlet.id : undefined;
}
