import { addAmounts, type MoneyMinor } from '../money/amounts.ts';

/** What a shift took on one payment method. */
export interface ShiftPaymentLine {
  method: string;
  gross_minor: MoneyMinor;
  count?: number;
}

/** What it took on a method that the business defined on top of another one, its rail. */
export interface CustomPaymentLine {
  rail_method: string;
  name: string;
  gross_minor: MoneyMinor;
  count?: number;
  refunded_minor?: MoneyMinor;
}

/** A custom method's own line, beside those of the built-in methods. */
export interface NamedPaymentLine extends ShiftPaymentLine {
  name?: string;
  refunded_minor?: MoneyMinor;
}

/** False for a line that holds nothing but refunds. */
export function takenThisShift(line: CustomPaymentLine): boolean {
  return line.gross_minor !== 0 || !line.refunded_minor;
}

/** Shows the custom methods apart: their money comes out of the line of their rail. */
export function splitCustomLines<Line extends ShiftPaymentLine>(
  lines: readonly Line[],
  customLines: readonly CustomPaymentLine[],
): (Line | NamedPaymentLine)[] {
  const taken = customLines.filter(takenThisShift);
  const rails = lines.flatMap((line) => {
    const onRail = taken.filter((custom) => custom.rail_method === line.method);
    if (onRail.length === 0) return [line];
    const rest = line.gross_minor - addAmounts(onRail.map((custom) => custom.gross_minor));
    if (rest <= 0) return [];
    const railLine = { ...line, gross_minor: rest };
    if (line.count !== undefined) {
      railLine.count = Math.max(0, line.count - addAmounts(onRail.map((custom) => custom.count ?? 0)));
    }
    return [railLine];
  });
  const named = taken.map(
    ({ rail_method, name, gross_minor, count = 0, refunded_minor }): NamedPaymentLine => ({
      method: rail_method,
      name,
      gross_minor,
      count,
      ...(refunded_minor ? { refunded_minor } : {}),
    }),
  );
  return [...rails, ...named];
}
