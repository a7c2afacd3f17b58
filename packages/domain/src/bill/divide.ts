import { addAmounts } from '../money/amounts.ts';
import { mulDivFloor } from '../money/mulDiv.ts';

/**
 * What becomes of a field when its record is divided by some weights: a value for each part. The last part is the one
 * that others know already, and what doesn't divide stays with it.
 */
export type CutRule<Value> = (value: Value, weights: readonly number[]) => readonly (Value | undefined)[];

/** A rule for each field, so that none is forgotten: a new one doesn't compile without. */
export type CutRules<Row> = { [Field in keyof Required<Row>]: CutRule<NonNullable<Row[Field]>> };

/** All parts together are what the whole was, to the rupiah. */
export const sum: CutRule<number> = (amount, weights) => {
  const whole = addAmounts(weights);
  const shares = weights.slice(0, -1).map((weight) => (whole ? mulDivFloor(amount, weight, whole) : 0));
  return [...shares, amount - addAmounts(shares)];
};

/** The same for each of several amounts, such as taxes by their codes. */
export const sumByCode: CutRule<Record<string, number>> = (amounts, weights) => {
  const divided = Object.entries(amounts).map(([code, amount]) => [code, sum(amount, weights)] as const);
  return weights.map((_, at) => Object.fromEntries(divided.map(([code, shares]) => [code, shares[at]!])));
};

export const each = <Value>(value: Value, weights: readonly number[]): Value[] => weights.map(() => value);

/** Whoever divides the record says it for each part. */
export const own = each;

export const stays = <Value>(value: Value, weights: readonly number[]): (Value | undefined)[] =>
  weights.map((_, at) => (at === weights.length - 1 ? value : undefined));

/** Of a list, such as the numbers of pieces: each entry goes with one part. */
export const dealt = <Entry>(entries: readonly Entry[], weights: readonly number[]): Entry[][] => {
  let dealtOut = 0;
  return sum(entries.length, weights).map((count = 0) => {
    dealtOut += count;
    return entries.slice(dealtOut - count, dealtOut);
  });
};

export function divide<Row extends object>(
  row: Row,
  rules: Partial<CutRules<Row>>,
  weights: readonly number[],
): Row[] {
  const parts = weights.map(() => ({}) as Row);
  for (const name of Object.keys(row) as (keyof Row)[]) {
    const value = row[name];
    const isEmpty = value === undefined || value === null;
    const rule = isEmpty ? each : ((rules[name] ?? each) as CutRule<Row[keyof Row]>);
    rule(value, weights).forEach((share, at) => {
      parts[at]![name] = share as Row[keyof Row];
    });
  }
  return parts;
}
