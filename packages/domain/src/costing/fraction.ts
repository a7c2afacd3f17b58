/** An exact value: a typed 0.1 has no exact number, and costs must not depend on the order of sums. */
export interface Fraction {
  num: bigint;
  /** Above 0, so the sign is that of `num`. */
  den: bigint;
}

export const whole = (value: bigint | number): Fraction => ({ num: BigInt(value), den: 1n });
export const ZERO = whole(0);
export const ONE = whole(1);

/** Digits with an optional "." and "-"; null for any other text. */
export function parseDecimal(text: string): Fraction | null {
  const [, sign, digits, decimals = ''] = /^(-?)(\d+)(?:\.(\d+))?$/.exec(text.trim()) ?? [];
  if (digits === undefined) return null;
  const value = BigInt(digits + decimals);
  return { num: sign === '-' ? -value : value, den: 10n ** BigInt(decimals.length) };
}

export function plus(a: Fraction, b: Fraction): Fraction {
  // Most sums have one divisor, which must not grow with every term.
  if (a.den === b.den) return { num: a.num + b.num, den: a.den };
  return { num: a.num * b.den + b.num * a.den, den: a.den * b.den };
}

export function minus(a: Fraction, b: Fraction): Fraction {
  return plus(a, { num: -b.num, den: b.den });
}

export function times(a: Fraction, b: Fraction): Fraction {
  return { num: a.num * b.num, den: a.den * b.den };
}

/** `by` is above 0. */
export function dividedBy(a: Fraction, by: Fraction): Fraction {
  return { num: a.num * by.den, den: a.den * by.num };
}

/** To the nearest whole number, exact halves away from zero. */
export function rounded({ num, den }: Fraction): bigint {
  const half = num < 0n ? -den : den;
  return (2n * num + half) / (2n * den);
}
