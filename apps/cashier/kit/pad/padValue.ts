import type { MoneyMinor } from '@meradin/domain/money/amounts';
import { parseClock } from '../format/clock';
import { digitsOnly } from './moneyDigits';
import type { PadMode } from './padKeys';

/** Every digit counts, also those after a comma: for amounts and counts only. */
export function padMoney(text: string): MoneyMinor {
  const value = Number(digitsOnly(text));
  return value > 0 && text.trimStart().startsWith('-') ? -value : value;
}

const withoutLeadingZeros = (whole: string) => whole.replace(/^0+(?=\d)/, '') || '0';
const withoutTrailingZeros = (fraction: string) => fraction.replace(/0+$/, '');

/** The server's form of a typed number, whose decimals follow a dot. */
function toDotText(whole: string, fraction: string): string {
  const decimals = withoutTrailingZeros(fraction);
  return withoutLeadingZeros(whole) + (decimals && `.${decimals}`);
}

/** A quantity above zero as the server takes it. */
export function padQuantity(text: string): string | null {
  const typed = /^(\d*)(?:,(\d*))?$/.exec(text.trim());
  if (!typed) return null;
  const quantity = toDotText(typed[1] ?? '', typed[2] ?? '');
  return quantity === '0' ? null : quantity;
}

export function padValue(text: string): number | null {
  if (text.trim() === '') return null;
  const value = Number(text.replace(',', '.'));
  return Number.isFinite(value) ? value : null;
}

export const padNumber = padValue;

export function padTextOf(value: number): string {
  if (!Number.isFinite(value)) return '';
  return String(Math.round(value * 1_000_000) / 1_000_000).replace('.', ',');
}

/** A percentage as the server takes it. */
export function padPercentApi(text: string): string | null {
  const typed = /^(-?)(\d*)(?:,(\d*))?$/.exec(text.trim());
  if (!typed || !/\d/.test(text)) return null;
  const percent = toDotText(typed[2] ?? '', typed[3] ?? '');
  return percent === '0' ? percent : typed[1] + percent;
}

export function percentPadText(percent: string): string {
  const [whole = '', fraction = ''] = percent.trim().split('.');
  const decimals = withoutTrailingZeros(fraction);
  const text = decimals ? `${whole},${decimals}` : whole;
  return text === '-0' ? '0' : text;
}

/** Whether the text may be confirmed. */
export function padUsable(
  text: string,
  mode: PadMode,
  { signed = false, zeroOk = false }: { signed?: boolean; zeroOk?: boolean } = {},
): boolean {
  switch (mode) {
    case 'money':
      if (zeroOk) return true;
      return signed ? padMoney(text) !== 0 : padMoney(text) > 0;
    case 'decimal':
      return zeroOk ? /^\d+(,\d*)?$/.test(text.trim()) : padQuantity(text) !== null;
    case 'time':
      return parseClock(text) !== null;
    default:
      return /\d/.test(text);
  }
}
