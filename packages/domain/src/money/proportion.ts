/**
 * a × b ÷ divisor in whole numbers, cut toward zero. A product beyond 2^53 would lose rupiah as a plain
 * number, and a large bill times a rate gets there, so those few go through BigInt.
 */
export function divideProduct(
  a: number,
  b: number,
  divisor: number,
): { quotient: number; remainder: number } {
  const product = a * b;
  if (Math.abs(product) > Number.MAX_SAFE_INTEGER) {
    const exact = BigInt(a) * BigInt(b);
    const by = BigInt(divisor);
    return { quotient: Number(exact / by), remainder: Number(exact % by) };
  }
  const remainder = product % divisor;
  return { quotient: (product - remainder) / divisor, remainder };
}

/** `amount` × `part` / `whole`, cut toward zero. */
export function proportion(amount: number, part: number, whole: number): number {
  return divideProduct(amount, part, whole).quotient;
}

/** `amount` × `part` / `whole`, rounded half away from zero. */
export function roundedProportion(amount: number, part: number, whole: number): number {
  const { quotient, remainder } = divideProduct(amount, part, whole);
  return 2 * Math.abs(remainder) >= whole ? quotient + Math.sign(remainder) : quotient;
}
