import type { ActiveTab } from '../../api/tabsView';
import { behindBill } from '../../submit/restoreLiveCart';
import { type Cart, draftsOf } from '../cart';

/** What stands on the bill is the server's: other tills add to it, and the kitchen changes its states. */
export const followBill = (cart: Cart, bill: ActiveTab, locale: string): Cart => ({
  ...cart,
  ...behindBill({ ...cart, order: draftsOf(cart) }, bill, locale),
});
