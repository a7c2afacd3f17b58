import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { leftToOrder } from '@meradin/domain/stock/leftToOrder';
import { oversellAllowed } from '@meradin/domain/stock/oversellAllowed';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { freeStock, getStockMap } from '../../api/stock/stockMap';
import { getCatalog } from '../../catalog/useCatalog';
import type { CartLine } from '../../order/cartLine';

/** Somebody has marked it as sold out, perhaps after it was tapped. */
export const isSoldOut = ({ itemId = '' }: CartLine): boolean =>
  isTempOutActive(getCatalog().knownItemsById.get(itemId)?.temp_out_until);

/** Ordered by guests who pay first: the last one may have gone to others meanwhile. */
export function ranOutSince({ itemId = '', itemVariantId, kitchenState, qty }: CartLine): boolean {
  const item = kitchenState === 'held' && getCatalog().knownItemsById.get(itemId);
  if (!item) return false;
  if (isTempOutActive(item.temp_out_until)) return true;
  const outlet = getTillOutlet();
  const stock = getStockMap(outlet?.id ?? '').get(itemId);
  return !oversellAllowed(outlet) && leftToOrder(freeStock(itemId, stock), itemVariantId) < qty;
}
