import { loadLiveCart } from './liveCart';
import { loadParkedOrders } from './parkedOrders';

/** Whether this device holds orders of the outlet that are neither paid nor thrown away. */
export const hasPendingFloorWork = (outletId: string): boolean =>
  loadLiveCart(outletId) !== null || loadParkedOrders(outletId).length > 0;
