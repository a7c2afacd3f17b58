import type { MoneyMinor } from '../../money/amounts.ts';
import type { BillLine } from './readBill.ts';

/** A line as the rules on units read it. */
export interface PromoComboLine {
  id: string;
  itemId: string;
  qty: number;
  unitPrice: MoneyMinor;
  weighed: boolean;
}

/** Units of one line that a rule discounts, and what each rule says about them in `value`. */
export interface PromoTake {
  lineId: string;
  units: number;
  value: MoneyMinor;
}

/** At the price after the line's own discount: a unit given free is worth what the guest would pay for it. */
export function comboLines(lines: readonly BillLine[]): PromoComboLine[] {
  return lines.map(({ id, itemId, qty, unitGross, weighed }) => ({
    id,
    itemId,
    qty,
    unitPrice: unitGross,
    weighed,
  }));
}

/** The lines with units to count, which weighed goods have none of. */
export function countedLines(lines: readonly PromoComboLine[]): PromoComboLine[] {
  return lines.filter((line) => !line.weighed && line.qty > 0);
}

export function dearestFirst(lines: readonly PromoComboLine[]): PromoComboLine[] {
  return [...lines].sort((a, b) => b.unitPrice - a.unitPrice);
}
