import { roundQuantity } from './stockSnapshot.ts';

/**
 * A quantity as people type it: "1.500", "1,5 kg", "+3". Weighed goods give grams. Null for anything else, 0 for an
 * empty text.
 */
export function parseStockQtyInput(
  text: string,
  options: { isWeight?: boolean; signed?: boolean; bareUnit?: 'g' | 'kg' } = {},
): number | null {
  const typed = text.toLowerCase().replace(/\s/g, '');
  if (typed === '') return 0;
  const [, sign, digits, unit] = /^([+-]?)(\d[\d.,]*)(kg|g|gr|gram)?$/.exec(typed) ?? [];
  if (!digits || (unit && !options.isWeight) || (sign === '-' && !options.signed)) return null;
  const isKilograms = (unit ?? options.bareUnit) === 'kg';
  const value = !options.isWeight ? countIn(digits) : isKilograms ? gramsIn(digits) : whole(countIn(digits));
  if (value === null) return null;
  return sign === '-' && value !== 0 ? -value : value;
}

/** Three digits behind a dot are thousands, anything else behind one are decimals. */
function countIn(digits: string): number | null {
  const plain = digits.includes(',')
    ? digits.replaceAll('.', '').replace(',', '.')
    : /^\d{1,3}(\.\d{3})+$/.test(digits)
      ? digits.replaceAll('.', '')
      : digits;
  const value = Number(plain);
  return Number.isFinite(value) ? roundQuantity(value) : null;
}

/** Nobody weighs thousands of kilograms with a dot: "1.500 kg" is one and a half. */
function gramsIn(digits: string): number | null {
  const value = Number(digits.replace(',', '.'));
  return Number.isFinite(value) ? whole(value * 1000) : null;
}

const whole = (value: number | null): number | null =>
  value !== null && Math.abs(value - Math.round(value)) <= 0.000001 ? Math.round(value) : null;
