import { onCacheWipe } from '../api/cache/cacheWipe';
import { getPairing } from '../api/device/pairing';
import { preload } from '../api/preload';
import { loadActiveTabs, refreshActiveTabs } from '../api/tabsCache';
import { cartKeepers } from '../session/workplace/unfinishedCarts';
import { swapCart } from '../till/cartStore';
import { hasPendingFloorWork } from './floorWork';
import { clearLiveCart } from './liveCart';
import { clearParkedOrders } from './parkedOrders';
import { takeUpWrites } from './takeUpWrites';

/** Once, when the program starts. */
export function startSelling(): void {
  preload.hydrate.push(takeUpWrites);
  preload.hydrateOutlet.push(loadActiveTabs);
  preload.refreshOutlet.push(refreshActiveTabs);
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
}
