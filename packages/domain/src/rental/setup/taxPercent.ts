const LEAST_BP = 50;
const MOST_BP = 7500;

/** The basis points of a typed tax percentage such as "10" or "12,5"; null for what no region could decree. */
export function parseTaxPct(text: string): number | null {
  const typed = text.trim();
  if (!/^\d+([.,]\d+)?$/.test(typed)) return null;
  // In hundredths of a percent, with the digit after them to round by: 12.345 isn't exact as a fraction.
  const [whole = '', parts = ''] = typed.split(/[.,]/);
  const thousandths = Number(whole + parts.padEnd(3, '0').slice(0, 3));
  const bp = Math.round(thousandths / 10);
  return thousandths >= LEAST_BP * 10 && thousandths <= MOST_BP * 10 ? bp : null;
}
