import type { SplitWireLine } from '@meradin/wire/bills/billSplits';
import { type PricedPayment, type PriceLines, pricePayment } from './pricePayment';
import type { SplitLine } from './splitLines';
import { everythingPicked, type SplitPickState, splitLinesOf } from './splitPick';

export interface PageFigures {
  /** Null while nothing is picked. */
  payment: PricedPayment | null;
  everythingPicked: boolean;
}

/**
 * `fallOf` tells by how much the total of the bill falls. That is what the guest pays, so that all guests together
 * pay exactly what the bill came to, however each of their totals would be rounded.
 */
export function pageFigures(
  lines: readonly SplitLine[],
  pick: SplitPickState,
  price: PriceLines,
  fallOf: (taken: SplitWireLine[]) => number,
): PageFigures {
  const taken = splitLinesOf(pick, lines);
  // Right after a cut no part of it is taken.
  if (taken.length === 0) return { payment: null, everythingPicked: false };
  const priced = pricePayment(lines, pick, price);
  const totals = { ...priced.totals, totalRounded: fallOf(taken) };
  return { payment: { ...priced, totals }, everythingPicked: everythingPicked(lines, pick) };
}

export interface SplitMainAction {
  key: string;
  amount?: number;
  enabled: boolean;
  /** Pays all that is left and closes the bill. */
  rest: boolean;
}

/** What the main button does next. `due` is what is left of the bill, with all that belongs to nobody's picks. */
export function splitMainAction(
  figures: PageFigures,
  due: number,
  paidCount: number,
  /** Each line bears its share of the discount. Before that, one of them can seem to cost as much as all. */
  isShared = true,
): SplitMainAction {
  const { payment } = figures;
  if (payment) {
    const amount = payment.totals.totalRounded;
    // Others may have paid a part of these lines ahead: nobody pays more than is left.
    const rest = figures.everythingPicked || (isShared && amount >= due);
    return rest
      ? { key: 'split.page.payRestClose', amount: due, enabled: true, rest }
      : { key: 'split.page.pay', amount, enabled: true, rest };
  }
  return paidCount > 0
    ? { key: 'split.page.payRest', amount: due, enabled: true, rest: true }
    : { key: 'split.page.tapToPick', enabled: false, rest: false };
}
