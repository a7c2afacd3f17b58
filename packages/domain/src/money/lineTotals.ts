import type { MoneyMinor } from './amounts.ts';
import { mulDivHalfUp } from './mulDiv.ts';
import { applyExclusiveTax, extractInclusiveTax, type RoundingMode } from './percent.ts';

export type TaxCode = 'PB1' | 'PPN' | 'PAJAK_HIBURAN';

export interface TaxRule {
  code: TaxCode;
  bp: number;
  /** The line's price already holds the tax. */
  isInclusive: boolean;
}

export interface OrderLineInput {
  unitPrice: MoneyMinor;
  /** Whole, or with up to six decimals on weighed lines. */
  quantity: number;
  lineDiscount: MoneyMinor;
  taxRule: TaxRule | null;
}

export interface LineResult {
  base: MoneyMinor;
  tax: MoneyMinor;
  taxCode: TaxCode | null;
  /** What the line adds to the bill. */
  total: MoneyMinor;
}

/** Quantities are multiplied in millionths of a unit: 0.35 kg is no exact binary number. */
export const MICROS_PER_UNIT = 1_000_000;

export function lineGrossMinor(unitPrice: MoneyMinor, quantity: number): MoneyMinor {
  if (Number.isInteger(quantity)) return mulDivHalfUp(unitPrice, quantity, 1);
  return mulDivHalfUp(Math.round(unitPrice), Math.round(quantity * MICROS_PER_UNIT), MICROS_PER_UNIT);
}

export function computeLine(line: OrderLineInput, rounding: RoundingMode): LineResult {
  const { taxRule } = line;
  const amount = Math.max(0, lineGrossMinor(line.unitPrice, line.quantity) - line.lineDiscount);
  if (!taxRule || taxRule.bp === 0) return { base: amount, tax: 0, taxCode: null, total: amount };
  const applyTax = taxRule.isInclusive ? extractInclusiveTax : applyExclusiveTax;
  const { base, tax, total } = applyTax(amount, taxRule.bp, rounding);
  return { base, tax, taxCode: taxRule.code, total };
}
