import type { PricedPayment } from './pricePayment';
import type { SplitLine } from './splitLines';
import { everythingPicked, type SplitPickState, splitLinesOf } from './splitPick';

export interface PageFigures {
  /** Null while nothing is picked. */
  payment: PricedPayment | null;
  everythingPicked: boolean;
}

export function pageFigures(
  lines: readonly SplitLine[],
  pick: SplitPickState,
  price: () => PricedPayment,
): PageFigures {
  // Right after a cut no part of it is taken.
  if (splitLinesOf(pick, lines).length === 0) return { payment: null, everythingPicked: false };
  return { payment: price(), everythingPicked: everythingPicked(lines, pick) };
}

export interface SplitMainAction {
  key: string;
  amount?: number;
  enabled: boolean;
  /** Pays all that is left and closes the bill. */
  rest: boolean;
}

/** What is left of the bill to pay. */
interface Rest {
  /** With all that belongs to nobody's picks. */
  due: number;
  paidCount: number;
  /** Somebody still plays, and their time is to come: whoever pays now pays for their own. */
  isPlaying?: boolean;
}

export function splitMainAction(
  figures: PageFigures,
  { due, paidCount, isPlaying = false }: Rest,
): SplitMainAction {
  const { payment } = figures;
  if (payment) {
    const amount = payment.totals.totalRounded;
    // Others may have paid a part of these lines ahead: nobody pays more than is left.
    const rest = !isPlaying && (figures.everythingPicked || amount >= due);
    return rest
      ? { key: 'split.page.payRestClose', amount: due, enabled: true, rest }
      : { key: 'split.page.pay', amount, enabled: true, rest };
  }
  return paidCount > 0 && !isPlaying
    ? { key: 'split.page.payRest', amount: due, enabled: true, rest: true }
    : { key: 'split.page.tapToPick', enabled: false, rest: false };
}
