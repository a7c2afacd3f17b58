import { receivableOrder } from '@meradin/domain/stock/purchaseOrders';
import type { PurchaseOrder, Supplier } from '@meradin/wire/stock/purchasing';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import {
  getOpenOrders,
  getSuppliers,
  loadOpenOrders,
  loadSuppliers,
  refreshOpenOrders,
  refreshSuppliers,
  subscribeOpenOrders,
  subscribeSuppliers,
} from '../../api/stock/purchaseOrders';

/** Orders of which something is still to come, the next one first; undefined while nobody knows. */
export function useOpenOrders(): PurchaseOrder[] | undefined {
  const outletId = useTillPairing()?.outletId ?? '';
  useEffect(() => {
    if (outletId) void loadOpenOrders(outletId).then(() => refreshOpenOrders(outletId));
  }, [outletId]);
  return useKnownOrders();
}

/** The same for whoever stands on a screen that has them read. */
export function useKnownOrders(): PurchaseOrder[] | undefined {
  const outletId = useTillPairing()?.outletId ?? '';
  const orders = useSyncExternalStore(subscribeOpenOrders, () => getOpenOrders(outletId));
  return useMemo(() => orders && receivableOrder(orders), [orders]);
}

const NONE: readonly Supplier[] = [];

export function useSuppliers(): readonly Supplier[] {
  useEffect(() => void loadSuppliers().then(refreshSuppliers), []);
  return useSyncExternalStore(subscribeSuppliers, getSuppliers) ?? NONE;
}
