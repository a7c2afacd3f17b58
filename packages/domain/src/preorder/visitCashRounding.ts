import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { type MomentRounding, momentStep, roundMoment } from './momentRounding.ts';

export interface VisitCashRoundingInput {
  /** The sale paid in the same moment, null when there is none. */
  sale: MoneyMinor | null;
  /** What the moment pays towards each preorder. */
  parts: readonly MoneyMinor[];
  rounding: MomentRounding;
  /** What of the moment is paid by other means than cash. */
  nonCash: MoneyMinor;
  /** What each preorder still owes. */
  balances: readonly MoneyMinor[];
  /** The least payment that each part may have. */
  minimums: readonly MoneyMinor[];
}

export interface VisitCashRounding {
  sale: MoneyMinor | null;
  parts: MoneyMinor[];
  rounding: MoneyMinor;
  /** The index of a part, or null when no single record carries the rounding. */
  roundingOn: 'sale' | number | null;
}

/**
 * Brings the cash of a visit to the cash step. The sale carries the rounding where it can, else a deposit
 * that can still grow; only then are the deposits cut, and the customer owes the difference later.
 */
export function visitCashRounding(visit: VisitCashRoundingInput): VisitCashRounding {
  const { sale, parts, rounding, balances } = visit;
  const unchanged: VisitCashRounding = { sale, parts: [...parts], rounding: 0, roundingOn: null };
  const step = momentStep(rounding);
  const nonCash = Math.max(0, visit.nonCash);
  const cash = (sale ?? 0) + addAmounts(parts) - nonCash;
  const over = step > 1 && cash > 0 ? cash % step : 0;
  if (over === 0) return unchanged;
  const up = step - over;

  if (sale !== null) {
    const adjustment = roundMoment(cash, rounding) - cash;
    const saleInCash = sale - Math.min(nonCash, sale);
    if (sale + adjustment > 0 && saleInCash + adjustment >= 0) {
      return { ...unchanged, sale: sale + adjustment, rounding: adjustment, roundingOn: 'sale' };
    }
  }

  const grower = parts.findLastIndex((part, index) => part > 0 && balances[index]! - part >= up);
  if (grower >= 0) {
    const grown = parts.map((part, index) => (index === grower ? part + up : part));
    return { ...unchanged, parts: grown, rounding: up, roundingOn: grower };
  }

  const lowered = lowerParts(visit, over, { step, cashLeft: cash - over });
  if (lowered) return { ...unchanged, parts: lowered, rounding: -over };
  if (sale === null) return unchanged;
  return { ...unchanged, sale: sale + up, rounding: up, roundingOn: 'sale' };
}

/** Takes `over` off the parts, the last one first; null when their minimums leave too little to take. */
function lowerParts(
  { parts, minimums }: VisitCashRoundingInput,
  over: MoneyMinor,
  { step, cashLeft }: { step: MoneyMinor; cashLeft: MoneyMinor },
): MoneyMinor[] | null {
  const lowered = [...parts];
  let toCut = over;
  for (let index = parts.length - 1; toCut > 0 && index >= 0; index--) {
    const part = parts[index]!;
    if (part <= 0) continue;
    const minimum = Math.min(part, Math.max(minimums[index]!, 0));
    // Rounding may take a part below its minimum, but by less than one step.
    let cut = Math.min(toCut, part - Math.max(minimum - (step - 1), 0));
    const rest = part - cut;
    if (rest > 0 && rest < minimum && (cashLeft <= 0 || rest < cut)) {
      // Half of a small deposit stays, so that it isn't all but gone while others can give.
      const gentleCut = cashLeft > 0 ? Math.min(cut, Math.floor(part / 2)) : 0;
      cut = Math.max(part - minimum, gentleCut);
    }
    lowered[index] = part - cut;
    toCut -= cut;
  }
  return toCut === 0 ? lowered : null;
}
