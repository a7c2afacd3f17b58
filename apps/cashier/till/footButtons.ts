import type { TillActions } from './actions';
import type { Cart } from './cart';

export interface FootButton {
  labelKey: string;
  action: keyof TillActions;
  /** Names the pieces that go to the kitchen. */
  counts?: boolean;
  /** Names what is due. */
  amount?: boolean;
}

const button = (labelKey: string, action: keyof TillActions, more?: Partial<FootButton>): FootButton => ({
  labelKey,
  action,
  ...more,
});

/** What can happen to the order next: the main button and the one beside it. */
export function footButtons(
  cart: Pick<Cart, 'order' | 'baseline' | 'orderId' | 'platform'>,
  payFirst: boolean,
): { main: FootButton; second?: FootButton } {
  const pay = button('till.pay', 'pay', { amount: true });
  const hasDrafts = cart.order.length > cart.baseline;
  if (!hasDrafts && cart.orderId) return { main: pay };
  if (payFirst && !cart.orderId && !cart.platform)
    return { main: pay, second: button('till.payLater', 'payLater') };
  return {
    main: button('till.sendTpl', 'sendToKitchen', { counts: true }),
    second: button('till.sendAndPay', 'pay'),
  };
}
