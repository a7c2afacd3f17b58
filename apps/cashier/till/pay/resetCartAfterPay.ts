import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { writtenAt } from '../../api/write/newWrite';
import { type Cart, leaveBill } from '../../cart/cart';
import { getCart, swapCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { secureUuidV4 } from '../../platform/random';
import { keepsPerson } from '../../service/people/keepPerson';
import { forgetOwnerCodeCart, tabCodeKey } from '../../session/approval/ownerCodes';
import { takeInAfter } from '../../titipan/intake/soldFirst';

/** The paid order makes room for the next guest's. What came after the payment goes on as an order of its own. */
export function resetCartAfterPay(paid: Cart): void {
  forgetOwnerCodeCart(paid.orderId ? tabCodeKey(resolveOrderId(paid.orderId)) : `cart ${paid.epoch}`);
  const cart = getCart();
  const rest = unpaidLines(cart, paid);
  // The chair is free, and whoever works there takes the next one.
  const { servedBy, pickedOn } = paid;
  if (rest.length === 0) {
    // Who only bought a comb took none of their time.
    const hasWorked = paid.order.some(
      ({ cls, people = [] }) =>
        cls === 'service' && people.some(({ staffId }) => staffId === servedBy?.staffId),
    );
    const stayedSince = hasWorked ? writtenAt() : paid.stayedSince;
    swapCart({ ...nextGuest(paid), ...(keepsPerson() && pickedOn && { servedBy, pickedOn, stayedSince }) });
    takeInAfter(getTillOutlet()?.id ?? '', paid);
  } else swapCart({ ...leaveBill(cart), order: rest });
}

/** There are some only when nobody knew for a while whether the payment was taken, and the cashier went on. */
const unpaidLines = (cart: Cart, paid: Cart): Cart['order'] =>
  (cart.orderId ? cart.order.slice(cart.baseline) : cart.order).flatMap((line) => {
    const before = paid.order.find(({ id }) => id === line.id);
    if (!before) return line;
    return line.qty > before.qty ? { ...line, id: secureUuidV4(), qty: line.qty - before.qty } : [];
  });
