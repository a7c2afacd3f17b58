import { createStore } from '../platform/createStore';

/** What the stock view shows. */
export type StockPlace =
  | 'shelf'
  | 'count'
  | 'receive'
  | 'order'
  | 'deliveries'
  | 'transfer'
  | 'expiry'
  | 'production'
  | 'serials'
  | 'movement';

/** Above the view: whoever looks at the till meanwhile comes back to where they were. */
export const stockPlace = createStore<StockPlace>('shelf');

export const openStockPlace = (place: StockPlace): void => stockPlace.set(place);
