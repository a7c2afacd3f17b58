import { addAmounts, type MoneyMinor } from './amounts.ts';
import { largestRemainder } from './largestRemainder.ts';
import { splitEvenly } from './splitEvenly.ts';

export interface DiscountedLine {
  id: string;
  units: number;
  /** After the line's own discount. */
  net: MoneyMinor;
  /** The line takes no part of the bill discount. */
  fixed: boolean;
}

export interface AppliedPromo {
  amount: MoneyMinor;
  covers: readonly { id: string; units: number }[];
}

export interface DiscountShares {
  /** The whole discount of each line, by line id. */
  shares: Map<string, MoneyMinor>;
  /** The same, unit by unit. */
  perUnit: Map<string, MoneyMinor[]>;
}

/** Spreads a bill's discounts over every unit of its lines, so that each part of a split knows its own. */
export function shareBillDiscount(input: {
  lines: readonly DiscountedLine[];
  billDiscount: MoneyMinor;
  /** In the order they were applied. */
  promos: readonly AppliedPromo[];
}): DiscountShares {
  const { lines, billDiscount, promos } = input;
  const perUnit = new Map(lines.map((line) => [line.id, Array.from({ length: line.units }, () => 0)]));
  spreadPromos(promos, perUnit);

  const weights = lines.map(({ id, net, fixed }) => {
    const units = perUnit.get(id)!;
    return fixed || units.length === 0 ? 0 : Math.max(0, net - addAmounts(units));
  });
  const taken = Math.min(billDiscount, addAmounts(weights));
  largestRemainder(taken, weights).forEach((share, index) => {
    const units = perUnit.get(lines[index]!.id)!;
    splitEvenly(share, units.length).forEach((part, unit) => {
      units[unit]! += part;
    });
  });

  const shares = new Map(lines.map(({ id }) => [id, addAmounts(perUnit.get(id)!)]));
  return { shares, perUnit };
}

/** A unit carries one promotion at most: each takes the next units that no earlier one has covered. */
function spreadPromos(promos: readonly AppliedPromo[], perUnit: ReadonlyMap<string, MoneyMinor[]>) {
  const nextUnit = new Map<string, number>();
  for (const { amount, covers } of promos) {
    const covered: { units: MoneyMinor[]; unit: number }[] = [];
    for (const cover of covers) {
      const units = perUnit.get(cover.id) ?? [];
      const start = nextUnit.get(cover.id) ?? 0;
      const end = Math.min(start + Math.max(0, cover.units), units.length);
      for (let unit = start; unit < end; unit += 1) covered.push({ units, unit });
      nextUnit.set(cover.id, end);
    }
    splitEvenly(amount, covered.length).forEach((part, index) => {
      const { units, unit } = covered[index]!;
      units[unit]! += part;
    });
  }
}
