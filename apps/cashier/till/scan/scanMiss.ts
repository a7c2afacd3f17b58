import { getCart, useCart } from '../../cart/cartStore';
import { createStore, useStore } from '../../platform/createStore';

/** The last code that sold nothing. It goes with the next one that does. */
export interface ScanMiss {
  text: string;
  /** Goods that nobody has entered yet. */
  unknownCode?: string;
}

const miss = createStore<{ is: ScanMiss; epoch: number } | null>(null);

export const showMiss = (is: ScanMiss) => miss.set({ is, epoch: getCart().epoch });
export const clearMiss = () => miss.set(null);

/** It concerns nobody but the customer who brought the goods. */
export function useScanMiss(): ScanMiss | null {
  const last = useStore(miss);
  const epoch = useCart((cart) => cart.epoch);
  return last?.epoch === epoch ? last.is : null;
}
