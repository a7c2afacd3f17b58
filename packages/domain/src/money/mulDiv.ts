/**
 * a × b ÷ c in whole numbers, cut toward zero. A product beyond 2^53 would lose rupiah as a plain number,
 * and a large bill times a rate gets there, so those few go through BigInt.
 */
export function mulDivRemainder(a: number, b: number, c: number): { quotient: number; remainder: number } {
  const product = a * b;
  if (Math.abs(product) > Number.MAX_SAFE_INTEGER) {
    const exact = BigInt(a) * BigInt(b);
    const divisor = BigInt(c);
    return { quotient: Number(exact / divisor), remainder: Number(exact % divisor) };
  }
  const remainder = product % c;
  return { quotient: (product - remainder) / c, remainder };
}

/** a × b ÷ c without its fraction. */
export function mulDivFloor(a: number, b: number, c: number): number {
  return mulDivRemainder(a, b, c).quotient;
}

/** a × b ÷ c to the nearest whole number, exact halves away from zero. */
export function mulDivHalfUp(a: number, b: number, c: number): number {
  const { quotient, remainder } = mulDivRemainder(a, b, c);
  return 2 * Math.abs(remainder) >= c ? quotient + Math.sign(remainder) : quotient;
}
