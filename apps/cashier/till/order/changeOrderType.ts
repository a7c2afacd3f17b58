import { getCart } from '../../cart/cartStore';
import { changeOrder } from '../../cart/changeOrder';
import { servedAs } from '../../cart/guestName';
import { orderTypeSwitchStep } from '../../cart/orderTypes';
import type { OrderType } from '../../order/orderType';
import { NO_PLATFORM_ORDER } from '../../order/salesPlatform';
import { swapTo } from '../../submit/swapTo';
import { openSheet } from '../sheets';

/**
 * What a press on another type does. A table that would be given up is asked about first; an open bill keeps its
 * type and makes room for a new order. Answers whether something had to be put aside for that.
 */
export function chooseOrderType(to: OrderType, outletId: string): boolean {
  const step = orderTypeSwitchStep(getCart(), to);
  if (step === 'releaseTab') return swapTo(outletId, { orderType: to });
  if (step === 'askDropTable') openSheet({ kind: 'switchType', to });
  if (step === 'switch') changeOrderType(to);
  return false;
}

export const changeOrderType = (to: OrderType) =>
  changeOrder((cart) => ({
    ...servedAs(cart, to),
    platform: null,
    platformOrder: NO_PLATFORM_ORDER,
    table: null,
    guests: 0,
  }));
