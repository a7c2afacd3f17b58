import { createStore } from '../platform/createStore';
import { openStockPlace } from './stockPlace';

/** Somebody at the till found too little of this, and wants to enter what there is. */
export interface StockEntryRequest {
  itemId: string;
  variantId: string | null;
  /** Back to the till once it is saved. */
  returnToSell: boolean;
}

const request = createStore<StockEntryRequest | null>(null);

/** The stock view takes it up when it opens, or at once. */
export function requestStockEntry(next: StockEntryRequest): void {
  openStockPlace('shelf');
  request.set(next);
}
export const peekStockEntryRequest = request.get;
export const subscribeStockEntry = request.subscribe;

export function takeStockEntryRequest(): StockEntryRequest | null {
  const taken = request.get();
  request.set(null);
  return taken;
}
