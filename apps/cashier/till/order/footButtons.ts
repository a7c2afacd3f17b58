import type { Cart } from '../../cart/cart';
import { type PayMode, payFirstCart } from '../../cart/payMode';
import { I, type IconComponent } from '../../kit/icons/I';

/** What the buttons at the foot of the order do. */
export interface TillActions {
  /** Answers once the payment is open, or something else comes first. */
  pay: () => Promise<void>;
  /** The guests pay one after the other. */
  split: () => void;
  /** They share what they have played, too, so their time ends first. */
  splitWithTime: () => void;
  /** The guests pay later. */
  sendToKitchen: () => void;
  /** Guests who have ordered by themselves pay later. */
  sendHeld: () => void;
  closeEmptied: () => void;
  billCheck: () => void;
  /** Puts the order aside for the next customer. */
  park: () => void;
}

export interface FootButton {
  labelKey: string;
  icon?: IconComponent;
  action: keyof TillActions;
  /** Names the pieces that go to the kitchen. */
  counts?: boolean;
  /** Names what is due. */
  amount?: boolean;
  /** Says what somebody else does next. */
  isOff?: boolean;
}

const button = (labelKey: string, action: keyof TillActions, more?: Partial<FootButton>): FootButton => ({
  labelKey,
  action,
  ...more,
});

type Stage = Pick<Cart, 'order' | 'baseline' | 'orderId' | 'paidToDate' | 'platform'>;

/** Whether the kitchen gets the drafts before the guest pays. */
export const isCookedFirst = (cart: Stage, payMode: PayMode): boolean =>
  cart.orderId ? cart.order.length > cart.baseline : !payFirstCart(payMode, cart);

/** Guests have ordered it by themselves, and the kitchen waits for their payment. */
const isHeldBack = ({ order }: Stage): boolean => order.some(({ kitchenState }) => kitchenState === 'held');

/** Everything on the bill was cancelled, and nobody has paid ahead. */
export const isEmptied = ({ order, orderId, paidToDate }: Stage): boolean =>
  orderId !== null && order.length === 0 && paidToDate === 0;

/** In a shop goods are paid, or put aside while their customer fetches something. */
export function shopButtons(mayPay = true): { main: FootButton; second?: FootButton } {
  const park = button('shop.park', 'park', { icon: I.Hold });
  return mayPay ? { main: button('till.pay', 'pay', { amount: true }), second: park } : { main: park };
}

/** Somebody plays at the expense of the bill, and stops with the payment; or their time isn't on it yet. */
export type TimeOfBill = 'played' | 'owed' | undefined;

/** What can happen to the order next: the main button and the one beside it. Not everybody takes money. */
export function footButtons(
  cart: Stage,
  payMode: PayMode,
  mayPay = true,
  hasKitchen = true,
  time?: TimeOfBill,
): { main: FootButton; second?: FootButton } {
  if (isEmptied(cart) && !time) return { main: button('till.closeEmptied', 'closeEmptied') };
  const cookedFirst = isCookedFirst(cart, payMode);
  const stopPay = time === 'played' && 'rental.unit.stopPay';
  const pay = button(stopPay || 'till.pay', 'pay', { amount: true });
  // Without a kitchen it is only written down.
  const send = hasKitchen
    ? button('till.sendTpl', 'sendToKitchen', { counts: true })
    : button('till.payLater', 'sendToKitchen');
  const billCheck = isHeldBack(cart)
    ? button(hasKitchen ? 'till.send' : 'till.payLater', 'sendHeld')
    : cart.order.length > 0
      ? button('till.billCheck', 'billCheck')
      : undefined;
  if (!mayPay) {
    const isAllSent = cart.orderId !== null && !cookedFirst;
    // The next guest is served while this one goes to the counter.
    return isAllSent
      ? { main: { ...pay, labelKey: 'till.payAtCounter', isOff: true }, second: billCheck }
      : { main: send };
  }
  if (cookedFirst && hasKitchen) return { main: send, second: button(stopPay || 'till.sendAndPay', 'pay') };
  return { main: pay, second: cart.orderId && !cookedFirst ? billCheck : send };
}
