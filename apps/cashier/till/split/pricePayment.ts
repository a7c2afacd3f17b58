import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { OrderLine } from '@meradin/wire/bills/orders';
import { takeOff } from '../../api/bills/tabsSplit';
import type { CartLine } from '../../order/cartLine';
import { projectActiveTabLines } from '../../order/projectTabLines';
import type { SplitLine } from './splitLines';
import { type SplitPickState, splitLinesOf } from './splitPick';

export interface PricedPayment {
  lines: CartLine[];
  /** Their part of the bill's discount. */
  discountTotal: number;
  totals: CartTotals;
}

/** Works out the sums of some lines by the rules of their bill. */
export type PriceLines = (lines: readonly CartLine[], discount: number) => CartTotals;

/** What the picks of one guest cost: as much of each line as the bill loses. `toCart` may know more of their items. */
export function pricePayment(
  sources: readonly SplitLine[],
  pick: SplitPickState,
  price: PriceLines,
  toCart = (lines: OrderLine[]): CartLine[] => projectActiveTabLines({ lines }, 'id-ID'),
): PricedPayment {
  const [first] = sources;
  const taken = first ? takeOff(first.bill, splitLinesOf(pick, sources), 'guest').taken : [];
  const lines = toCart(taken);
  const discountTotal = addAmounts(taken.map((line) => line.split_discount_share ?? 0));
  return { lines, discountTotal, totals: price(lines, discountTotal) };
}
