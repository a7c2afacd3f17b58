import { isPaidWithOthers } from '../api/bills/payTogether';
import type { ActiveTab } from '../api/bills/tabsView';
import { type Cart, draftsOf } from '../cart/cart';
import { servedFor } from '../cart/servedFor';
import type { StampReward } from '../cart/serviceCart';
import { behindBill } from '../submit/restoreLiveCart';

/** The line that a stamp card pays has another name on the bill than the till gave it. */
const onBill = (reward: StampReward, { lines }: ActiveTab): StampReward => ({
  ...reward,
  lineLocalId: lines.find((line) => line.local_id === reward.lineLocalId)?.id || reward.lineLocalId,
});

/** What stands on the bill is the server's: other tills add to it, and the kitchen changes its states. */
export function followBill(cart: Cart, bill: ActiveTab, locale: string): Cart {
  const now = behindBill({ ...cart, order: draftsOf(cart) }, bill, locale);
  // Another till may have found out who sits there.
  const next = servedFor({ ...cart, ...now, customer: cart.customer }, now.customer ?? null);
  // What somebody agreed to for several bills stands on none of them: their payment tells it.
  if (isPaidWithOthers(bill.id) && !next.approval?.id) next.approval = cart.approval ?? next.approval;
  // What a platform lets its guest save is worked out at each till.
  if (cart.platform) next.discount = now.discount ?? cart.discount;
  if (next.stampReward) next.stampReward = onBill(next.stampReward, bill);
  // The list of bills is read anew whenever any table orders, and a long order takes its time to draw.
  return JSON.stringify(next) === JSON.stringify(cart) ? cart : next;
}
