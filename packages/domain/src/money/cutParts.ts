import type { MoneyMinor } from './amounts.ts';
import { MICROS_PER_UNIT } from './lineTotals.ts';
import { mulDivRemainder } from './mulDiv.ts';
import { splitEvenly } from './splitEvenly.ts';

export class SplitShareError extends Error {
  override name = 'SplitShareError';

  constructor(readonly code: 'split_parts_invalid') {
    super(code);
  }
}

export interface CutPart {
  money: MoneyMinor;
  /** Part of one unit, with six decimals. */
  quantity: string;
  unitPrice: MoneyMinor;
}

/**
 * Cuts one unit of a line between payers. Price × quantity of a part comes to exactly its money, so a part's
 * unit price may have to leave the given one by a little.
 */
export function cutParts(money: MoneyMinor, unitPrice: MoneyMinor, parts: number): CutPart[] {
  // Quantities are whole millionths: with more parts than that, most would get none.
  if (!Number.isInteger(parts) || parts < 2 || parts > MICROS_PER_UNIT) {
    throw new SplitShareError('split_parts_invalid');
  }
  const quantities = splitEvenly(MICROS_PER_UNIT, parts);
  return splitEvenly(money, parts).map((partMoney, index) => {
    const micros = quantities[index]!;
    const lowest = lowestPriceFor(partMoney, micros);
    const highest = lowestPriceFor(partMoney + 1, micros) - 1;
    return {
      money: partMoney,
      quantity: (micros / MICROS_PER_UNIT).toFixed(6),
      unitPrice: Math.min(Math.max(unitPrice, lowest), highest),
    };
  });
}

/** The lowest unit price at which `micros` of a unit cost at least `money`, halves of a rupiah rounded up. */
function lowestPriceFor(money: MoneyMinor, micros: number): MoneyMinor {
  const { quotient, remainder } = mulDivRemainder(2 * money - 1, MICROS_PER_UNIT / 2, micros);
  return remainder > 0 ? quotient + 1 : quotient;
}
