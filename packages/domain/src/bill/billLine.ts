import type { MoneyMinor } from '../money/amounts.ts';
import { lineGrossMinor } from '../money/lineTotals.ts';

/** What the arithmetic of a bill reads of a line; the tills' lines know much more. */
export interface BillLineFacts {
  id: string;
  qty: number;
  /** For one unit, its options included; of a weighed line for one unit of weight. */
  price: MoneyMinor;
  /** Added once to the line, whatever its quantity. */
  lineAddOn?: MoneyMinor;
  /** The unit of a weighed line. */
  qtyUnitLabel?: string;
  /** Set on the parts of a package, whose own line carries the price. */
  parentLocalId?: string;
  parentServerLineId?: string;
  /** "time" and "time_adjust" are played time, priced by its own rules. */
  lineKind?: string;
  rentalFine?: boolean;
  lineDiscount?: MoneyMinor;
  /** The ready-made discount that it came from. */
  lineDiscountPresetId?: string;
}

export const lineGross = (line: BillLineFacts): MoneyMinor =>
  lineGrossMinor(line.price, line.qty) + (line.lineAddOn ?? 0);

export const isPaketComponent = (line: BillLineFacts): boolean =>
  Boolean(line.parentLocalId || line.parentServerLineId);

export const isTimeLine = (line: BillLineFacts): boolean =>
  line.lineKind === 'time' || line.lineKind === 'time_adjust';

/** Its price stands: no discount of the line or the bill, and no promotion, changes it. */
export const isFixedCartLine = (line: BillLineFacts): boolean =>
  isTimeLine(line) || line.rentalFine === true || isPaketComponent(line);

export const canDiscountLine = (line: BillLineFacts): boolean =>
  !isFixedCartLine(line) && !line.qtyUnitLabel && typeof line.lineAddOn !== 'number' && !line.parentLocalId;

/** What the line's own discount takes off, never more than `cap`. */
export const lineDiscountGross = (line: BillLineFacts, cap: MoneyMinor = lineGross(line)): MoneyMinor =>
  canDiscountLine(line) ? clampDiscount(line.lineDiscount ?? 0, cap) : 0;

export const clampDiscount = (wanted: number, cap: MoneyMinor): MoneyMinor =>
  Math.min(Math.max(Math.floor(wanted), 0), Math.max(cap, 0));

export function lineItemCount(line: BillLineFacts): number {
  if (isPaketComponent(line)) return 0;
  return line.qtyUnitLabel ? 1 : line.qty;
}

export const cartItemCount = (lines: readonly BillLineFacts[]): number =>
  lines.reduce((sum, line) => sum + lineItemCount(line), 0);
