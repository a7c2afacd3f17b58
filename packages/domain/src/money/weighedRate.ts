import type { MoneyMinor } from './amounts.ts';
import { formatIDR } from './formatIDR.ts';
import { formatQtyID } from './formatQtyID.ts';

/** The free text after a weighed item's price, such as "kg", "ons" or "gram". */
export type UnitLabel = string | null | undefined;

/** Rp 5.000 per gram is Rp 5 million per kilogram: most likely a price per 100 g. */
export const PER_GRAM_SUSPECT_MINOR = 5_000;

const GRAMS_PER_KG = 1_000;
const ONS_PER_KG = 10;

const labelText = (unit: UnitLabel) => unit?.trim() ?? '';

export function isPerGramUnit(unit: UnitLabel): boolean {
  return ['gram', 'g'].includes(labelText(unit).toLowerCase());
}

/** Nobody thinks in prices per gram, so those are shown per 100 g. */
export function weighedRate(price: MoneyMinor, unit: UnitLabel): { price: MoneyMinor; per: string } {
  return isPerGramUnit(unit) ? { price: price * 100, per: '100 g' } : { price, per: labelText(unit) };
}

export function formatWeighedRate(price: MoneyMinor, unit: UnitLabel): string {
  const rate = weighedRate(price, unit);
  return formatIDR(rate.price) + (rate.per && `/${rate.per}`);
}

export function formatWeighedQty(quantity: number, unit: UnitLabel): string {
  const label = isPerGramUnit(unit) ? 'g' : labelText(unit);
  return formatQtyID(quantity) + (label && ` ${label}`);
}

/** The price per gram that was meant when somebody typed the price per 100 g; null for a likely price. */
export function perGramPriceSuspect(price: MoneyMinor): MoneyMinor | null {
  return Number.isFinite(price) && price >= PER_GRAM_SUSPECT_MINOR ? Math.floor(price / 100) : null;
}

export function weighedPriceCheck(
  price: MoneyMinor,
  unit: UnitLabel,
): { rate: string; perKg: string | null } | null {
  if (!Number.isFinite(price) || price <= 0) return null;
  const perKg = unitsPerKg(unit);
  return { rate: formatWeighedRate(price, unit), perKg: perKg === null ? null : formatIDR(price * perKg) };
}

function unitsPerKg(unit: UnitLabel): number | null {
  if (isPerGramUnit(unit)) return GRAMS_PER_KG;
  return labelText(unit).toLowerCase() === 'ons' ? ONS_PER_KG : null;
}
