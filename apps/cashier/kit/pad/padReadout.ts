import { formatIDR, formatNumber } from '@meradin/domain/money/formatIDR';
import { clockHm } from '../format/clock';
import { digitsOnly, formatGrouped } from './moneyDigits';
import type { PadMode } from './padKeys';
import { padMoney } from './padValue';

/** "kg", or what writes the figure with its unit where one has another form than many. */
export type PadUnit = string | ((figure: string) => string);

/** What the tablet's pads show for a text. */
export function padReadout(text: string, mode: PadMode, unit?: PadUnit, clockLocale = 'id-ID'): string {
  // The sign stands before any digit is there.
  const sign = text === '-' ? '-' : '';
  switch (mode) {
    case 'money':
      return sign + formatIDR(padMoney(text));
    case 'percent':
      return `${digitsOnly(text) ? text : `${sign}0`}%`;
    case 'time':
      return timeReadout(text, clockLocale);
    case 'count':
      return withUnit(sign + formatNumber(padMoney(text)), unit);
    case 'decimal':
      return withUnit(text ? text.replace(/^-?\d+/, (whole) => formatGrouped(whole)) : '0', unit);
    case 'year':
      return withUnit(text || '0', unit);
  }
}

export const withUnit = (text: string, unit?: PadUnit) =>
  typeof unit === 'function' ? unit(text) : unit ? `${text} ${unit}` : text;

function timeReadout(text: string, locale: string): string {
  const digits = digitsOnly(text);
  const hoursEnd = digits.length > 2 ? -2 : undefined;
  return clockHm(Number(digits.slice(0, hoursEnd)), hoursEnd ? Number(digits.slice(hoursEnd)) : 0, locale);
}
