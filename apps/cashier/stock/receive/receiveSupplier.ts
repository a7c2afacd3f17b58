import { loadReceiveSupplier, saveReceiveSupplier } from '../../api/stock/purchaseOrders';
import { createStore, useStore } from '../../platform/createStore';
import { useSuppliers } from './useOpenOrders';

/** From whom the goods come that no order names; undefined until the device has said who it was last. */
const receiveSupplier = createStore<string | null | undefined>(undefined);

/** The device may remember one of another business, or one that is gone: nobody sees that, so it isn't chosen. */
export function useReceiveSupplier(): string | null {
  const chosen = useStore(receiveSupplier);
  return useSuppliers().some(({ id, archived_at }) => id === chosen && !archived_at)
    ? (chosen ?? null)
    : null;
}

export async function recallSupplier(): Promise<void> {
  if (receiveSupplier.get() !== undefined) return;
  const last = await loadReceiveSupplier();
  receiveSupplier.set((now) => (now === undefined ? last : now));
}

export function chooseSupplier(id: string | null): void {
  receiveSupplier.set(id);
  void saveReceiveSupplier(id);
}
