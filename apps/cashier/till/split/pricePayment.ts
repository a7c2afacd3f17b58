import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { SplitWireLine } from '@meradin/wire/bills/billSplits';
import { takeOff } from '../../api/bills/tabsSplit';
import type { ActiveTab } from '../../api/bills/tabsView';
import { followBill } from '../../bills/followBill';
import type { Cart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
import { getCatalog } from '../../catalog/useCatalog';
import type { CartLine } from '../../order/cartLine';
import { projectActiveTabLines } from '../../order/projectTabLines';
import { cartOfGuest } from './guestCart';

export interface PricedPayment {
  lines: CartLine[];
  /** Their part of the bill's discount. */
  discountTotal: number;
  totals: CartTotals;
}

/**
 * What a guest pays for these lines of a bill: as much as its total falls by, so that all guests together pay exactly
 * what it came to, however each of their totals would be rounded.
 */
export function pricePayment(
  cart: Cart,
  bill: ActiveTab,
  wanted: readonly SplitWireLine[],
  locale: string,
): PricedPayment {
  const { taken, left } = takeOff(bill, wanted, 'guest');
  const lines = projectActiveTabLines({ lines: taken }, locale, getCatalog().knownItemsById);
  const discountTotal = addAmounts(taken.map((line) => line.split_discount_share ?? 0));
  const totals = getTotals(cartOfGuest(cart, lines, discountTotal));
  const rest = getTotals(followBill(cart, left, locale));
  return {
    lines,
    discountTotal,
    totals: { ...totals, totalRounded: getTotals(cart).totalRounded - rest.totalRounded },
  };
}
