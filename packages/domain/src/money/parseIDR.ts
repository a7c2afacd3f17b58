import type { MoneyMinor } from './amounts.ts';

const AMOUNT = /^([-+]?)\s*(?:rp\.?\s*)?([\d.,]+)$/i;

/** Reads what people type and paste. There are no decimals: "." and "," both part thousands. */
export function parseIDR(text: string): MoneyMinor | null {
  const [, sign, figure] = AMOUNT.exec(text.trim()) ?? [];
  const digits = figure?.replace(/[.,]/g, '');
  if (!digits) return null;
  const value = Number(digits);
  if (!Number.isSafeInteger(value)) return null;
  return sign === '-' ? 0 - value : value;
}
