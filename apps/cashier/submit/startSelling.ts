import { loadActiveTabs, refreshActiveTabs } from '../api/bills/tabsCache';
import { onCacheWipe } from '../api/cache/cacheWipe';
import { getPairing } from '../api/device/pairing';
import { preload } from '../api/preload';
import { swapCart } from '../cart/cartStore';
import { refreshCatalogCache } from '../catalog/catalogStore';
import { cartKeepers } from '../session/workplace/unfinishedCarts';
import { hasPendingFloorWork } from './floorWork';
import { clearLiveCart } from './liveCart';
import { forgetMoneyInHand } from './moneyInHand';
import { clearParkedOrders } from './parkedOrders';
import { takeUpWrites } from './takeUpWrites';

/** Once, when the program starts. */
export function startSelling(): void {
  preload.hydrate.push(takeUpWrites);
  preload.hydrateOutlet.push(loadActiveTabs);
  // The menu is there when the shift opens, even if the connection goes just then.
  preload.refreshOutlet.push(refreshActiveTabs, refreshCatalogCache);
  cartKeepers.push({ has: hasPendingFloorWork, clear: dropOrders });
  onCacheWipe(({ keepCarts }) => {
    const outletId = getPairing()?.outletId;
    if (!keepCarts && outletId) dropOrders(outletId);
  });
}

function dropOrders(outletId: string): void {
  swapCart({});
  clearLiveCart(outletId);
  clearParkedOrders(outletId);
  forgetMoneyInHand(outletId);
}
