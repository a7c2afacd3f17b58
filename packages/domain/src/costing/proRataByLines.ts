import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { mulDivFloor } from '../money/mulDiv.ts';

export interface ProRataLine {
  line_no: number;
  amount_minor: MoneyMinor;
}

/** Spreads an amount over lines by their amounts; what rounding leaves over goes to the largest line. */
export function proRataByLines(amount: MoneyMinor, lines: readonly ProRataLine[]): ProRataLine[] {
  const ordered = [...lines].sort((a, b) => a.line_no - b.line_no);
  const weights = ordered.map((line) => line.amount_minor);
  const total = addAmounts(weights);
  if (total <= 0) return [];
  const shares = weights.map((weight) => mulDivFloor(amount, weight, total));
  shares[weights.indexOf(Math.max(...weights))]! += amount - addAmounts(shares);
  return ordered.map((line, index) => ({ line_no: line.line_no, amount_minor: shares[index]! }));
}
