import { createStore, useStore } from '../../platform/createStore';

/** The last code that sold nothing. It goes with the next one that does. */
export interface ScanMiss {
  text: string;
  /** Goods that nobody has entered yet. */
  unknownCode?: string;
}

const miss = createStore<ScanMiss | null>(null);

export const showMiss = miss.set as (next: ScanMiss) => void;
export const clearMiss = () => miss.set(null);
export const useScanMiss = () => useStore(miss);
