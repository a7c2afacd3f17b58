import { type Fraction, parseDecimal, rounded, times, whole } from './fraction.ts';
import { RecipeCostError } from './recipeCostError.ts';

/** Quantities are stored in millionths. */
const MICROS = 1_000_000n;

/** Twelve digits before the point still fit a 64-bit column together with the six after it. */
const MAX_STORED_MICROS = 10n ** 18n - 1n;

export function readQuantity(text: string): Fraction {
  const quantity = parseDecimal(text);
  if (!quantity) throw new RecipeCostError('recipe_quantity_invalid');
  return quantity;
}

export function readQuantityFromZero(text: string): Fraction {
  const quantity = readQuantity(text);
  if (quantity.num < 0n) throw new RecipeCostError('recipe_quantity_invalid');
  return quantity;
}

export function readQuantityAboveZero(text: string): Fraction {
  const quantity = readQuantity(text);
  if (quantity.num <= 0n) throw new RecipeCostError('recipe_quantity_invalid');
  return quantity;
}

/** The quantity as it is stored: at most six decimals, without trailing zeros. */
export function quantityText(quantity: Fraction): string {
  const micros = rounded(times(quantity, whole(MICROS)));
  const size = micros < 0n ? -micros : micros;
  if (size > MAX_STORED_MICROS) throw new RecipeCostError('recipe_quantity_too_large');
  const decimals = String(size % MICROS)
    .padStart(6, '0')
    .replace(/0+$/, '');
  return (micros < 0n ? '-' : '') + String(size / MICROS) + (decimals && `.${decimals}`);
}
