/*
 * Keeps two lists on the device, the open purchase orders per outlet and the suppliers of the
 * whole business, and sends the writes that change them. Creating or ending an order and creating
 * or changing a supplier read the matching list again before they resolve. Receiving goods instead
 * starts a new read of the stock levels and leaves the order list to the caller. The supplier last
 * received from is remembered separately, in the secure store.
 */
import type {
  NewPurchaseOrder,
  PurchaseOrder,
  PurchaseOrderAnswer,
  PurchaseOrderList,
  PurchaseOrderReceipt,
  Supplier,
  SupplierChange,
  SupplierList,
} from '@meradin/wire/stock/purchasing';
import { secureStore } from '../../platform/storage/secureStore';
import { createFileCache, createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';
import { RECEIVE_SUPPLIER_KEY } from '../storage/keys';
import { newClientEventId } from '../write/clientEventId';
import { refreshInventoryLevelsCache } from './inventoryLevels';

/** The orders of which something is still to come. */
const orders = createScopedFileCache<PurchaseOrder[]>({
  name: 'purchase-orders',
  field: 'orders',
  scopeKey: 'outletId',
});

export const getOpenOrders = orders.peek;
export const loadOpenOrders = orders.load;
export const subscribeOpenOrders = orders.subscribe;
export const refreshOpenOrders = (outletId: string) =>
  orders.refresh(outletId, async () => {
    // One request per status. If either fails, the whole refresh fails, so half a list is never
    // taken for the full one. Partly received orders come before those merely sent, as flatMap
    // keeps the order of the requests.
    const read = (status: PurchaseOrder['status']) =>
      apiFetch<PurchaseOrderList>(
        `/v1/purchase-orders?status=${status}&outlet_id=${encodeURIComponent(outletId)}`,
      );
    const answers = await Promise.all([read('partially_received'), read('sent')]);
    return answers.flatMap(({ purchase_orders }) => purchase_orders);
  });

/** Rejects when the server refuses. A repeated try with the same event id books it once. */
export async function receivePurchaseOrder(
  order: Pick<PurchaseOrder, 'id' | 'outlet_id' | 'po_number'>,
  receipt: Omit<PurchaseOrderReceipt, 'gr_number'>,
  approval?: string,
): Promise<void> {
  // The last six digits of the clock in milliseconds tell several receipts of one order apart: at
  // 1700000123456 the order "7" gives "GR-7-123456". It stands after the spread below, so it wins
  // over any number in the receipt.
  const gr_number = `GR-${order.po_number}-${Date.now() % 1_000_000}`;
  const path = `/v1/purchase-orders/${encodeURIComponent(order.id)}/receive`;
  await apiSend('POST', path, { ...receipt, gr_number }, { approval });
  // Not awaited: the goods are booked by now, and the caller needn't wait for the new levels.
  void refreshInventoryLevelsCache(order.outlet_id);
}

/** What is asked of a supplier. The server counts the numbers. */
export async function createPurchaseOrder(order: NewPurchaseOrder): Promise<PurchaseOrder> {
  const answer = await apiSend<PurchaseOrderAnswer>('POST', '/v1/purchase-orders', order);
  // The order exists by now. A failed read of the list must not look like a failed order, or
  // somebody would place it a second time.
  await refreshOpenOrders(order.outlet_id).catch(() => undefined);
  return answer.purchase_order;
}

/** The rest of it won't come any more. */
export async function endPurchaseOrder({ id, outlet_id }: PurchaseOrder): Promise<void> {
  const path = `/v1/purchase-orders/${encodeURIComponent(id)}/end`;
  await apiSend('POST', path, { client_event_id: newClientEventId() });
  await refreshOpenOrders(outlet_id).catch(() => undefined);
}

const suppliers = createFileCache<Supplier[]>({ name: 'suppliers', field: 'suppliers' });
export const getSuppliers = suppliers.peek;
export const loadSuppliers = suppliers.load;
export const subscribeSuppliers = suppliers.subscribe;
export const refreshSuppliers = () =>
  suppliers.refresh(async () => (await apiFetch<SupplierList>('/v1/suppliers')).suppliers);

/**
 * The event id comes from the caller, so that a repeated try can carry the same one. The supplier
 * returned is the server's answer, not a cache entry, and so is there even if the read of the list
 * fails.
 */
export async function createSupplier(name: string, client_event_id: string): Promise<Supplier> {
  const made = await apiSend<Supplier>('POST', '/v1/suppliers', { name, client_event_id });
  await refreshSuppliers().catch(() => undefined);
  return made;
}

export async function changeSupplier(id: string, change: SupplierChange): Promise<void> {
  await apiSend('PATCH', `/v1/suppliers/${encodeURIComponent(id)}`, change);
  await refreshSuppliers().catch(() => undefined);
}

/** From whom goods came last on this device. */
export const loadReceiveSupplier = () => secureStore.get(RECEIVE_SUPPLIER_KEY).catch(() => null);
/**
 * Null forgets the supplier. Storage errors are swallowed here and in the load, as this is only a
 * suggestion for the next receipt.
 */
export const saveReceiveSupplier = (id: string | null) =>
  (id ? secureStore.set(RECEIVE_SUPPLIER_KEY, id) : secureStore.delete(RECEIVE_SUPPLIER_KEY)).catch(() => {});
