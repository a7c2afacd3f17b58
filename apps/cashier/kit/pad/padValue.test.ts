import { expect, test } from 'vitest';
import { formatGrouped, MAX_MONEY_MINOR, parseDigitsToInt } from './moneyDigits';
import type { PadMode } from './padKeys';
import {
  padMoney,
  padPercentApi,
  padQuantity,
  padTextOf,
  padUsable,
  padValue,
  percentPadText,
} from './padValue';
import { dotLooksGrouped, parsePastedAmount } from './pastedAmount';

test.each([
  ['', 0],
  ['-', 0],
  ['-0', 0],
  [' -2500', -2500],
])('"%s" is an amount of %i', (text, amount) => {
  expect(padMoney(text)).toBe(amount);
});

test.each([
  ['12,50', '12.5'],
  [',5', '0.5'],
  ['007', '7'],
  ['0,00', null],
  ['-5', null],
  ['1,2,3', null],
  ['', null],
])('"%s" is a quantity of %s', (text, quantity) => {
  expect(padQuantity(text)).toBe(quantity);
});

test.each([
  ['12,50', '12.5'],
  [',5', '0.5'],
  ['-0,0', '0'],
  ['-0,05', '-0.05'],
  ['-', null],
  ['1.5', null],
])('"%s" is a percentage of %s', (text, percent) => {
  expect(padPercentApi(text)).toBe(percent);
});

test.each([
  ['12.50', '12,5'],
  [' 15.00 ', '15'],
  ['-0.00', '0'],
  ['', ''],
])('the percentage "%s" is edited as "%s"', (percent, text) => {
  expect(percentPadText(percent)).toBe(text);
});

test.each([
  ['12,', 12],
  ['-0,5', -0.5],
  ['-', null],
  [' ', null],
])('"%s" is the number %s', (text, value) => {
  expect(padValue(text)).toBe(value);
});

test.each([
  [1 / 3, '0,333333'],
  [-4, '-4'],
  [Number.NaN, ''],
])('%d is edited as "%s"', (value, text) => {
  expect(padTextOf(value)).toBe(text);
});

test.each<[PadMode, string, boolean, Parameters<typeof padUsable>[2]?]>([
  ['money', '0', false],
  ['money', '-5', false],
  ['money', '-5', true, { signed: true }],
  ['money', '-', false, { signed: true }],
  ['count', '0', true],
  ['percent', '-', false],
  ['decimal', '0', false],
  ['decimal', '0,', true, { zeroOk: true }],
  ['time', '2359', true],
  ['time', '9999', false],
  ['time', '', false],
])('%s "%s" may be confirmed: %s, with %o', (mode, text, usable, options) => {
  expect(padUsable(text, mode, options)).toBe(usable);
});

test.each([
  ['Rp 25.000', '25000', '25000'],
  ['rp\u00a01.250.000,50', '1250000', '1250000,50'],
  ['1,250,000.50', '1250000', '1250000,50'],
  ['1,234', '1234', '1234'],
  ['12,5', null, '12,5'],
  ['1.5', null, null],
  ['12a3', null, null],
  ['Rp', null, null],
])('pasted "%s" reads as %s, or as %s where fractions are allowed', (pasted, whole, decimal) => {
  expect(parsePastedAmount(pasted)).toBe(whole);
  expect(parsePastedAmount(pasted, { comma: true })).toBe(decimal);
});

test.each([
  ['12,500', true, true],
  ['12,500', false, false],
  ['12,50', true, false],
])('"%s" with its comma from the dot key (%s) looks like thousands: %s', (text, fromDot, grouped) => {
  expect(dotLooksGrouped(text, fromDot)).toBe(grouped);
});

test('groups and reads bare digits', () => {
  expect(['', '000', '0012345'].map(formatGrouped)).toEqual(['', '0', '12.345']);
  expect(['', 'Rp 1.500', '9'.repeat(20)].map(parseDigitsToInt)).toEqual([0, 1500, MAX_MONEY_MINOR]);
});
