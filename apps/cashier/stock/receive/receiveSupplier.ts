import { loadReceiveSupplier, saveReceiveSupplier } from '../../api/stock/purchaseOrders';
import { createStore } from '../../platform/createStore';

/** From whom the goods come that no order names; undefined until the device has said who it was last. */
export const receiveSupplier = createStore<string | null | undefined>(undefined);

export async function recallSupplier(): Promise<void> {
  if (receiveSupplier.get() !== undefined) return;
  const last = await loadReceiveSupplier();
  receiveSupplier.set((now) => (now === undefined ? last : now));
}

export function chooseSupplier(id: string | null): void {
  receiveSupplier.set(id);
  void saveReceiveSupplier(id);
}
