import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { type MomentRounding, roundMoment } from './momentRounding.ts';
import { PreorderSplitError } from './preorderSplitError.ts';

export interface HandoverPart {
  /** What this preorder is paid, its part of the rounding included. */
  amount: MoneyMinor;
  /** Cash handed over and given back: on one part only, null on the others. */
  tendered: MoneyMinor | null;
  change: MoneyMinor | null;
  rounding: MoneyMinor;
}

export interface HandoverPlan {
  parts: HandoverPart[];
  momentRounding: MoneyMinor;
  momentTotal: MoneyMinor;
}

/** Collects several preorders in one payment: the sum is rounded once, and the parts add up to it. */
export function planHandover(
  amounts: readonly MoneyMinor[],
  tendered: MoneyMinor | null,
  rounding: MomentRounding,
): HandoverPlan {
  const sum = addAmounts(amounts);
  const lastPaying = amounts.findLastIndex((amount) => amount > 0);
  const momentTotal = lastPaying < 0 ? sum : roundMoment(sum, rounding);
  if (tendered !== null && tendered < momentTotal) throw new PreorderSplitError('tender_short');

  const momentRounding = momentTotal - sum;
  const roundings = placeRounding(amounts, momentRounding);
  const parts = amounts.map((amount, index): HandoverPart => {
    const carried = roundings[index]!;
    return { amount: amount + carried, tendered: null, change: null, rounding: carried };
  });
  // Someone has to carry the tender even when nothing is owed, or the change would be lost.
  const payer = parts.findLast((part) => part.amount > 0) ?? parts[lastPaying] ?? parts.at(-1);
  if (tendered !== null && payer) {
    const before = parts.slice(0, parts.indexOf(payer));
    payer.tendered = tendered - addAmounts(before.map((part) => part.amount));
    payer.change = payer.tendered - payer.amount;
  }
  return { parts, momentRounding, momentTotal };
}

/** On the last part that can carry it whole; a cut larger than every part goes over them from the last one. */
function placeRounding(amounts: readonly MoneyMinor[], rounding: MoneyMinor): MoneyMinor[] {
  const roundings = amounts.map(() => 0);
  const carrier = amounts.findLastIndex((amount) => amount > 0 && amount + rounding >= 0);
  if (carrier >= 0) {
    roundings[carrier] = rounding;
    return roundings;
  }
  let toCut = -rounding;
  for (let index = amounts.length - 1; toCut > 0 && index >= 0; index--) {
    const cut = Math.min(toCut, Math.max(amounts[index]!, 0));
    roundings[index]! -= cut;
    toCut -= cut;
  }
  return roundings;
}
