import { MICROS_PER_RUPIAH, type MoneyMinor } from '../money/amounts.ts';
import { dividedBy, type Fraction, parseDecimal, rounded, times, whole } from './fraction.ts';

// Quantities come as people type them, so whatever can't be read or is too large gives null.

/** The subtotal of a purchase line, for a unit price in rupiah. */
export function poLineSubtotalMinor(quantity: string, unitPrice: MoneyMinor): MoneyMinor | null {
  return poLineSubtotal(quantity, unitPrice, 1);
}

/** The same for a unit cost in micro-rupiah. */
export function poLineSubtotalMicros(quantity: string, unitCostMicros: number): MoneyMinor | null {
  return poLineSubtotal(quantity, unitCostMicros, MICROS_PER_RUPIAH);
}

/** `cost` is that of `basisQuantity`; the result is the cost of `quantity`. */
export function productionBatchCostMinor(
  cost: MoneyMinor,
  quantity: string,
  basisQuantity: string,
): MoneyMinor | null {
  const made = productionQuantity(quantity);
  const basis = productionQuantity(basisQuantity);
  if (!made || !basis || basis.num === 0n || !isAmount(cost)) return null;
  return wholeRupiah(dividedBy(times(whole(cost), made), basis));
}

function poLineSubtotal(quantity: string, unitValue: number, perRupiah: number): MoneyMinor | null {
  const ordered = purchaseQuantity(quantity);
  if (!ordered || ordered.num === 0n || !isAmount(unitValue)) return null;
  return wholeRupiah(dividedBy(times(ordered, whole(unitValue)), whole(perRupiah)));
}

function purchaseQuantity(text: string): Fraction | null {
  const [, decimal, exponent = '0'] = /^(\d[\d.]*)(?:e([-+]?\d{1,2}))?$/i.exec(text.trim()) ?? [];
  const value = decimal === undefined ? null : parseDecimal(decimal);
  if (!value) return null;
  const power = whole(10n ** BigInt(Math.abs(Number(exponent))));
  return Number(exponent) < 0 ? dividedBy(value, power) : times(value, power);
}

function productionQuantity(text: string): Fraction | null {
  return /^\d+(\.\d{1,6})?$/.test(text.trim()) ? parseDecimal(text) : null;
}

function isAmount(value: number): boolean {
  return Number.isSafeInteger(value) && value >= 0;
}

function wholeRupiah(amount: Fraction): MoneyMinor | null {
  const value = rounded(amount);
  return value <= BigInt(Number.MAX_SAFE_INTEGER) ? Number(value) : null;
}
