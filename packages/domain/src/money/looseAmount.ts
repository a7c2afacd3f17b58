import { formatQtyID } from './formatQtyID.ts';

/** A measured amount as people say it: 1500 grams are 1,5 kg, and 150 cm are 1,5 m. */
export function formatLooseAmount(value: number, unit: string): { big: string; unitLabel: string } {
  const isGrams = unit === 'gram' || unit === 'g';
  const isWhole = Number.isInteger(value);
  if (isGrams && isWhole && value >= 1_000) return { big: formatQtyID(value / 1_000), unitLabel: 'kg' };
  if (unit === 'cm' && isWhole && value >= 100) return { big: formatQtyID(value / 100), unitLabel: 'm' };
  return { big: formatQtyID(value), unitLabel: isGrams ? 'g' : unit };
}
