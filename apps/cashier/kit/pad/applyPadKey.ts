/*
 * Works out what a pad's text becomes after one key, and which limit stopped a digit.
 * `applyPadKey` handles sign, delete and comma itself and leaves digits to the rule of the mode; a
 * text below zero passes through the same rules without its minus. Nothing is kept between calls.
 * A refused key returns the text unchanged, and `refusedAt` builds on that by trying the key with
 * and without the limits.
 */
import { isDigit, type PadKey, type PadMode, type PadOptions } from './padKeys';
import { padTextOf, padValue } from './padValue';

const MONEY_MAX = 1_000_000_000;
/**
 * The default alone: the phone's fields pass a far higher `max`.
 */
const COUNT_MAX = 999;
const PERCENT_MAX = 100;
const FOUR_DIGITS_MAX = 9999;
const FRACTION_DIGITS = 6;
/**
 * Whole and decimal places together, leading zeros not counted.
 */
const DECIMAL_DIGITS = 10;

const SIGNED_MODES: PadMode[] = ['money', 'count', 'percent'];

/** The text after one key; a key that may not be pressed now leaves it as it was. */
export function applyPadKey(text: string, key: PadKey, mode: PadMode, options: PadOptions = {}): string {
  const signed = options.signed === true && SIGNED_MODES.includes(mode);
  if (signed && text.startsWith('-')) return applyBelowZero(text, key, mode, options);
  if (key === 'sign') {
    // A percentage has its own limit below zero: with `min` -50, 60 can't change its sign. The
    // other modes have the same limit on both sides. An empty text counts as 0, so the sign may
    // come first.
    const fits = mode !== 'percent' || (padValue(text) ?? 0) <= percentBelowZero(options);
    return signed && fits ? `-${text}` : text;
  }
  if (key === 'back') return text.slice(0, -1);
  if (key === 'clear') return '';
  if (key === ',') return applyComma(text, mode, options);
  if (!isDigit(key) && key !== '000') return text;
  return applyDigits[mode](text, key, options);
}

const percentBelowZero = ({ min = -PERCENT_MAX }: PadOptions) => -min;

function applyBelowZero(text: string, key: PadKey, mode: PadMode, options: PadOptions): string {
  const magnitude = text.slice(1);
  if (key === 'sign') {
    // The way back up has a limit, too: -40 stays where `max` is 30.
    const fits = mode !== 'percent' || (padValue(magnitude) ?? 0) <= (options.max ?? PERCENT_MAX);
    return fits ? magnitude : text;
  }
  if (key === 'clear' || (key === 'back' && magnitude === '')) return '';
  const max = mode === 'percent' ? percentBelowZero(options) : options.max;
  // Without `signed`, this call can't lead back here. For "-4" and 9 with `min` -50, the magnitude
  // 49 is within 50, which gives "-49".
  return `-${applyPadKey(magnitude, key, mode, { ...options, max, signed: false })}`;
}

function applyComma(text: string, mode: PadMode, { decimals = 0 }: PadOptions): string {
  const allowed = mode === 'decimal' || (mode === 'percent' && decimals > 0);
  // A comma typed first gives "0,"; a second one is ignored.
  return allowed && !text.includes(',') ? `${text || '0'},` : text;
}

type DigitRule = (text: string, digits: string, options: PadOptions) => string;

/** What follows a lone 0 takes its place. */
const append = (text: string, digits: string) => (text === '0' ? digits : text + digits);

const fourDigits: DigitRule = (text, digit, { max = FOUR_DIGITS_MAX }) => {
  const next = append(text, digit);
  return digit === '000' || next.length > 4 || Number(next) > max ? text : next;
};

const applyDigits: Record<PadMode, DigitRule> = {
  money(text, digits, { max = MONEY_MAX, keepsZero }) {
    // Needs bare digits: a grouping dot would be read as a decimal point. Leading zeros vanish on
    // the way through the number.
    const value = Number(text + digits);
    if (value > max) return text;
    return value === 0 && !keepsZero ? '' : String(value);
  },

  count(text, digits, { max = COUNT_MAX, thousandsKey }) {
    if (digits === '000' && !thousandsKey) return text;
    const value = Number(text + digits);
    return value > max ? text : String(value);
  },

  percent(text, digit, { max = PERCENT_MAX, decimals = 0 }) {
    if (digit === '000') return text;
    const next = append(text, digit);
    // "12,34" and 5 give the fraction "345", one place too many for two decimals.
    const fraction = next.split(',')[1] ?? '';
    return fraction.length > decimals || (padValue(next) ?? 0) > max ? text : next;
  },

  decimal(text, digits, { max = Number.POSITIVE_INFINITY, decimals = FRACTION_DIGITS }) {
    // Undefined without a comma, but empty right after one, which keeps "5," apart from "5".
    const [whole = '', fraction] = append(text, digits).split(',');
    const significant = whole.replace(/^0+/, '');
    const length = fraction?.length ?? 0;
    if (length > decimals || significant.length + length > DECIMAL_DIGITS) return text;
    const next = (significant || '0') + (fraction === undefined ? '' : `,${fraction}`);
    return (padValue(next) ?? 0) > max ? text : next;
  },

  year: fourDigits,

  // Two zeros begin a time after midnight: 0015 would else read as three in the afternoon.
  time: (text, digit, options) => (text === '0' && digit === '0' ? '00' : fourDigits(text, digit, options)),
};

/**
 * Modes without an entry have no limit to report unless `max` is given.
 */
const MOST: Partial<Record<PadMode, number>> = { money: MONEY_MAX, count: COUNT_MAX, percent: PERCENT_MAX };

/** The limit that a digit would have passed, as a text of the pad; null where the key was taken or means nothing. */
export function refusedAt(text: string, key: PadKey, mode: PadMode, options: PadOptions = {}): string | null {
  if (!isDigit(key) && key !== '000') return null;
  const isBelow = options.signed === true && text.startsWith('-');
  const most = isBelow && mode === 'percent' ? percentBelowZero(options) : (options.max ?? MOST[mode]);
  if (most === undefined || applyPadKey(text, key, mode, options) !== text) return null;
  // Limits of length and decimals stay in force. If the key is refused even so, or changes
  // nothing, such as 0 on an empty amount, no maximum was to blame.
  const free = { ...options, max: Number.POSITIVE_INFINITY, min: Number.NEGATIVE_INFINITY };
  if (applyPadKey(text, key, mode, free) === text) return null;
  return (isBelow ? '-' : '') + padTextOf(most);
}

/** For pads whose first key replaces the value they opened with. */
export const padKeyApplier =
  (mode: PadMode, options: PadOptions = {}) =>
  (text: string, key: PadKey, replace: boolean): string =>
    applyPadKey(replace && key !== 'back' && key !== 'clear' ? '' : text, key, mode, options);
