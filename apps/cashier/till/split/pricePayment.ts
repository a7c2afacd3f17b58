import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { SplitWireLine } from '@meradin/wire/bills/billSplits';
import type { OrderLine } from '@meradin/wire/bills/orders';
import { takeOff } from '../../api/bills/tabsSplit';
import type { ActiveTab } from '../../api/bills/tabsView';
import type { CartLine } from '../../order/cartLine';
import { projectActiveTabLines } from '../../order/projectTabLines';

export interface PricedPayment {
  lines: CartLine[];
  /** Their part of the bill's discount. */
  discountTotal: number;
  totals: CartTotals;
}

/** Works out the sums of some lines by the rules of their bill. */
export type PriceLines = (lines: readonly CartLine[], discount: number) => CartTotals;

/** What one guest takes, and what it costs: as much of each line as the bill loses. `toCart` may know more of their items. */
export function pricePayment(
  bill: ActiveTab,
  wanted: readonly SplitWireLine[],
  price: PriceLines,
  toCart = (lines: OrderLine[]): CartLine[] => projectActiveTabLines({ lines }, 'id-ID'),
): PricedPayment {
  const { taken } = takeOff(bill, wanted, 'guest');
  const lines = toCart(taken);
  const discountTotal = addAmounts(taken.map((line) => line.split_discount_share ?? 0));
  return { lines, discountTotal, totals: price(lines, discountTotal) };
}
