import type { MoneyMinor } from '../../money/amounts.ts';
import { formatNumber } from '../../money/formatIDR.ts';
import { parseIDR } from '../../money/parseIDR.ts';

/** An amount as typed; empty or unreadable is 0. */
export function rp(text: string): MoneyMinor {
  return parseIDR(text) ?? 0;
}

/** The reverse of `rp`: 0 leaves the field empty. */
export function grouped(amount: MoneyMinor): string {
  return amount === 0 ? '' : formatNumber(amount);
}

/** A discount on an order: above 0 and up to 100 %, with at most two decimals. */
export function orderPercent(text: string): number | null {
  const percent = /^\d{1,3}(?:[.,]\d{1,2})?$/.test(text.trim()) ? Number(text.trim().replace(',', '.')) : 0;
  return percent > 0 && percent <= 100 ? percent : null;
}

/** The part off the units given with others; at 100 % they would be free. */
export function parsePartialPercent(text: string): number | null {
  const percent = orderPercent(text);
  return percent === 100 ? null : percent;
}

export function percentText(bp: number): string {
  return bp === 0 ? '' : String(bp / 100);
}
