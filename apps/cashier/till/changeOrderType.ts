import { getCatalog } from '../catalog/useCatalog';
import type { OrderType } from '../order/orderType';
import { type Cart, draftsOf } from './cart';
import { changeCart, getCart, swapCart } from './cartStore';
import { repriceDrafts } from './newLine';
import { typeSwitch } from './orderTypes';
import { openSheet } from './sheets';

/** What a press on another type does; a table that would be given up is asked about first. */
export function chooseOrderType(to: OrderType): void {
  const cart = getCart();
  const step = typeSwitch(cart, to);
  if (step === 'askDropTable') openSheet({ kind: 'switchType', to });
  // The open bill keeps its type. What isn't on it yet comes along.
  else if (step === 'releaseBill')
    swapCart(reprice({ ...cart, order: draftsOf(cart), baseline: 0, orderType: to }));
  else if (step === 'switch') changeOrderType(to);
}

/** A type may have prices of its own. */
export const changeOrderType = (to: OrderType) =>
  changeCart((cart) => reprice({ ...cart, orderType: to, platform: null, table: null, guests: 0 }));

const reprice = (cart: Cart) => repriceDrafts(cart, getCatalog().itemsById);
