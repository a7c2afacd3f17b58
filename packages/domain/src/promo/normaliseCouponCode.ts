/** Typed and stored codes are compared in this form; the empty text is no code. */
export function normaliseCouponCode(code: string): string {
  return code.trim().toUpperCase();
}

/** Of the key by which a till recognises a code that it doesn't know. */
export const COUPON_HASH_ITERATIONS = 10_000;
