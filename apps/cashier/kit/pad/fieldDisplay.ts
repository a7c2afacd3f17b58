import { formatIDR, formatNumber } from '@meradin/domain/money/formatIDR';
import type { FieldMode } from './applyFieldKey';
import { maskExpiry } from './maskExpiry';
import { digitsOnly } from './moneyDigits';
import { padReadout, withUnit } from './padReadout';
import { padMoney } from './padValue';

/** The true minus sign, as wide as a figure. */
const minus = (text: string) => (text.startsWith('-') ? '\u2212' : '');

const magnitude = (text: string) => Math.abs(padMoney(text));

export function groupedAmount(text: string): string {
  const [whole = '', fraction] = text.split(',');
  return minus(text) + formatNumber(magnitude(whole)) + (fraction === undefined ? '' : `,${fraction}`);
}

/** What a field of the phone's pad sheet shows. */
export function fieldDisplay(text: string, { mode, unit }: { mode: FieldMode; unit?: string }): string {
  if (text === '') return '';
  if (mode === 'money') return minus(text) + formatIDR(magnitude(text));
  if (mode === 'percent') return `${text}%`;
  if (mode === 'date') return maskExpiry(digitsOnly(text));
  if (mode === 'year' || mode === 'time') return padReadout(text, mode, unit);
  return withUnit(groupedAmount(text), unit);
}

/** What a closed field of the phone shows, without its currency or percent sign. */
export function padBoxText(text: string, mode: FieldMode): string {
  if (text === '' || text === '-' || mode === 'percent') return text;
  if (mode === 'money' || mode === 'count') return minus(text) + formatNumber(magnitude(text));
  return fieldDisplay(text, { mode });
}
