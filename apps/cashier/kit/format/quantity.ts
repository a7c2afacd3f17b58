import { fmtNum } from './money';

/** "1234,5": at most six decimals, and never a minus before zero. */
export function plainQty(value: number): string {
  const digits = Math.abs(value)
    .toFixed(6)
    .replace(/\.?0+$/, '')
    .replace('.', ',');
  return value < 0 && digits !== '0' ? `-${digits}` : digits;
}

/** Puts the dots between thousands; decimals stay as they are. */
export const groupThousands = (text: string): string =>
  text.replace(
    /^(-?)(\d+)/,
    (_all, sign: string, whole: string) => sign + whole.replace(/\B(?=(\d{3})+$)/g, '.'),
  );

export const fmtQty = (quantity: number): string =>
  Number.isFinite(quantity) ? groupThousands(plainQty(quantity)) : '0';

/** Grams up to a kilogram, then kilograms to the nearest ten grams. */
export const fmtWeightG = (grams: number, isLarge = grams >= 1000): string =>
  isLarge ? `${fmtQty(Math.round(grams / 10) / 100)} kg` : `${fmtNum(grams)} g`;

const fmtVolumeMl = (ml: number, isLarge = Math.abs(ml) >= 1000): string =>
  isLarge ? `${fmtQty(Math.round(ml / 10) / 100)} L` : `${fmtQty(ml)} ml`;

/** Beside another quantity it takes the unit of that one, as long as nothing of it gets lost: "0 L" of 6 L. */
export function fmtStock(quantity: number, unit?: string | null, beside = 0): string {
  const known = unit?.trim().toLowerCase();
  const isLarge = (beside >= 1000 && quantity % 10 === 0) || undefined;
  if (known === 'gram' || known === 'g') return fmtWeightG(quantity, isLarge);
  if (known === 'ml') return fmtVolumeMl(quantity, isLarge);
  return unit ? `${fmtQty(quantity)} ${unit}` : fmtQty(quantity);
}
