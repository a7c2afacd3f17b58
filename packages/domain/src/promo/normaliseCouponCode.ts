/** Typed and stored codes are compared in this form; the empty text is no code. */
export function normaliseCouponCode(code: string): string {
  return code.trim().toUpperCase();
}
