import type { MoneyMinor } from '../../money/amounts.ts';
import { countedLines, dearestFirst, type PromoComboLine, type PromoTake } from './comboLines.ts';
import { recordOf } from './storedFields.ts';

/** Several units sold together at one price. */
export interface BundlePriceRule {
  /** One entry for each unit of the bundle. */
  itemIds: string[];
  bundledPrice: MoneyMinor;
}

export function parseBundlePriceRule(value: unknown): BundlePriceRule | null {
  const stored = recordOf(value);
  const itemIds = stored?.['item_ids'];
  const bundledPrice = stored?.['bundled_price'];
  if (!Array.isArray(itemIds) || itemIds.length === 0) return null;
  if (!itemIds.every((id) => typeof id === 'string' && id !== '')) return null;
  // A price of 0 is one that was never set.
  if (!Number.isSafeInteger(bundledPrice) || (bundledPrice as number) < 1) return null;
  return { itemIds, bundledPrice: bundledPrice as number };
}

/** `amount` is the saving of all complete bundles; each take's `value` is the normal price of its units. */
export function computeBundlePriceTakes(
  rule: BundlePriceRule,
  lines: readonly PromoComboLine[],
): { amount: MoneyMinor; takes: PromoTake[] } {
  const counted = countedLines(lines);
  const parts = [...new Set(rule.itemIds)].map((itemId) => ({
    perBundle: rule.itemIds.filter((id) => id === itemId).length,
    lines: dearestFirst(counted.filter((line) => line.itemId === itemId)),
  }));
  const takesOf = (bundles: number) =>
    parts.flatMap((part) => firstUnits(part.lines, part.perBundle * bundles));
  const savingOf = (bundles: number) =>
    takesOf(bundles).reduce((sum, take) => sum + take.value, 0) - bundles * rule.bundledPrice;

  const complete = parts.map((part) => Math.floor(unitsOf(part.lines) / part.perBundle));
  // Every further bundle is made of cheaper units, so those that still save something come first.
  let saving = 0;
  let useless = Math.min(...complete) + 1;
  while (useless - saving > 1) {
    const middle = Math.floor((saving + useless) / 2);
    if (savingOf(middle) > savingOf(middle - 1)) saving = middle;
    else useless = middle;
  }
  return { amount: savingOf(saving), takes: takesOf(saving) };
}

function unitsOf(lines: readonly PromoComboLine[]): number {
  return lines.reduce((sum, line) => sum + line.qty, 0);
}

function firstUnits(lines: readonly PromoComboLine[], count: number): PromoTake[] {
  const takes: PromoTake[] = [];
  let left = count;
  for (const line of lines) {
    const units = Math.min(line.qty, left);
    if (units > 0) takes.push({ lineId: line.id, units, value: units * line.unitPrice });
    left -= units;
  }
  return takes;
}
