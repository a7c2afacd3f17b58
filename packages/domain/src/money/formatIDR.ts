import type { MoneyMinor } from './amounts.ts';
import { mulDivHalfUp } from './mulDiv.ts';

const MILLION = 1_000_000;
const BILLION = 1_000_000_000;

interface Shown {
  showSymbol?: boolean;
}

export function formatIDR(amount: MoneyMinor, { showSymbol = true }: Shown = {}): string {
  const groups = String(Math.abs(amount)).replace(/\B(?=(\d{3})+$)/g, '.');
  return (amount < 0 ? '-' : '') + (showSymbol ? 'Rp ' : '') + groups;
}

export function formatNumber(value: number): string {
  return formatIDR(value, { showSymbol: false });
}

/** For tiles and charts: "Rp 1,3jt", "Rp 2M". The true minus sign keeps its width beside large figures. */
export function fmtIDRshort(amount: MoneyMinor, { showSymbol = true }: Shown = {}): string {
  return (amount < 0 ? '\u2212' : '') + (showSymbol ? 'Rp ' : '') + shortNumber(Math.abs(amount));
}

function shortNumber(amount: MoneyMinor): string {
  if (amount < MILLION) return formatNumber(amount);
  const millions = mulDivHalfUp(amount, 10, MILLION);
  // 999,95 million already rounds to a billion.
  return millions < 10_000 ? inTenths(millions, 'jt') : inTenths(mulDivHalfUp(amount, 10, BILLION), 'M');
}

function inTenths(tenths: number, unit: string): string {
  const rest = tenths % 10;
  return `${(tenths - rest) / 10}${rest === 0 ? '' : `,${rest}`}${unit}`;
}

/** Unit costs: up to two decimals, shown only where there are any. */
export function formatIDRMicros(micros: number): string {
  const hundredths = Math.floor((Math.abs(micros) + 5_000) / 10_000);
  const decimals = hundredths % 100;
  const text = formatIDR((hundredths - decimals) / 100);
  const tail = decimals === 0 ? '' : `,${String(decimals).padStart(2, '0').replace(/0$/, '')}`;
  return (micros < 0 && hundredths > 0 ? '-' : '') + text + tail;
}
