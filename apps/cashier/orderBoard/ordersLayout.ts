/*
 * Remembers for each outlet, in the device's storage, how the order board is laid out.
 */
import { getStringSync, setStringSync } from '../api/storage/fastStorage';

/** Columns side by side, or one list by time. */
export type OrdersLayout = 'cols' | 'list';

const keyOf = (outletId: string) => `meradin.cashier.ordersLayout.v1.${outletId}`;

export function loadOrdersLayout(outletId: string): OrdersLayout {
  try {
    // Whatever isn't `cols` reads as `list`, also when nothing was saved yet.
    return getStringSync(keyOf(outletId)) === 'cols' ? 'cols' : 'list';
  } catch {
    // Storage that can't be read mustn't keep the board from opening.
    return 'list';
  }
}

export function saveOrdersLayout(outletId: string, layout: OrdersLayout): void {
  try {
    setStringSync(keyOf(outletId), layout);
  } catch (error) {
    console.warn('order board: the layout is remembered only until the next start', error);
  }
}
