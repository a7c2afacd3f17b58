/*
 * Rounds to whole thousandths first, then splits those into whole and decimals, dropping trailing
 * zeros.
 */
import { formatNumber } from './formatIDR.ts';

/** A quantity with at most three decimals: "1.234,568". */
export function formatQtyID(quantity: number): string {
  const thousandths = Math.round(quantity * 1_000);
  const decimals = Math.abs(thousandths % 1_000);
  if (decimals === 0) return formatNumber(thousandths / 1_000);
  const whole = (Math.abs(thousandths) - decimals) / 1_000;
  const tail = String(decimals).padStart(3, '0').replace(/0+$/, '');
  // The sign is added by hand: for -0.5 the whole part is 0 and carries none.
  return `${thousandths < 0 ? '-' : ''}${formatNumber(whole)},${tail}`;
}
