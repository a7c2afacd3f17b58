import { createStore } from '../platform/createStore';
import { openView } from './currentView';

/** Somebody at the till found too little of this, and wants to enter what there is. */
export interface StockEntryRequest {
  itemId: string;
  variantId: string | null;
  /** Back to the till once that is done. */
  returnToSell: boolean;
}

const request = createStore<StockEntryRequest | null>(null);

/** The stock view takes it up when it opens, or at once. */
export function requestStockEntry(next: StockEntryRequest): void {
  request.set(next);
  openView('stok');
}
export const peekStockEntryRequest = request.get;
export const subscribeStockEntry = request.subscribe;

export function takeStockEntryRequest(): StockEntryRequest | null {
  const taken = request.get();
  request.set(null);
  return taken;
}
