import type { MoneyMinor } from './amounts.ts';
import { formatNumber } from './formatIDR.ts';

export const OPEN_FLOAT_MAX = 1_000_000_000;

/** The amount of a pad that groups its figures while they are typed. */
export const parseOpenFloat = (text: string): MoneyMinor => Number(text.replace(/\D/g, ''));

/** `replace` lets the first key start a new amount instead of extending the one offered. */
export function applyFloatKey(text: string, key: string, replace = false): string {
  const amount = parseOpenFloat(text);
  if (key === 'clear') return '0';
  if (key === 'back') return formatNumber(Math.floor(amount / 10));
  const base = replace ? 0 : amount;
  const next = key === '000' ? base * 1_000 : /^\d$/.test(key) ? base * 10 + Number(key) : base;
  return formatNumber(next > OPEN_FLOAT_MAX ? base : next);
}
