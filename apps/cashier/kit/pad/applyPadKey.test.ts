/*
 * Checks the pure key rules with tables of a starting text, some keys and the expected text, and
 * with random keys against a simple model. The tables cover the tablet's pads, the phone's fields
 * and the float pad; the random test ties `applyPadKey` to `refusedAt`, so that a digit stopped by
 * a limit is also reported with that limit.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { applyFieldKey } from './applyFieldKey';
import { applyMoneyKey } from './applyMoneyKey';
import { applyPadKey, padKeyApplier, refusedAt } from './applyPadKey';
import type { PadKey, PadMode, PadOptions } from './padKeys';

/** Keys as they are pressed: "5 000 ,". */
const keysOf = (keys: string) => keys.split(' ') as PadKey[];

/**
 * Percentages from -50 up to the usual 100.
 */
const half = { signed: true, min: -50 };
const twoDecimals = { decimals: 2, max: 100 };

// Refused keys leave the text alone and later ones still count: a year given 0 2 0 2 6 1 loses its
// leading 0 and the last 1. Below zero the size is what is limited, so -100 and 0 stay -100 where
// the maximum is 500.
test.each<[PadMode, string, string, string, PadOptions?]>([
  ['money', '', '0 000', ''],
  ['money', '', '0', '0', { keepsZero: true }],
  ['money', '', '5 000', '5000'],
  ['money', '1000000000', '0', '1000000000'],
  ['money', '20000', '1', '20000', { max: 200_000 }],
  ['money', '5', ', sign', '5'],
  ['money', '', 'sign', '-', { signed: true }],
  ['money', '-5', 'back', '-', { signed: true }],
  ['money', '-', 'back', '', { signed: true }],
  ['money', '-2500', 'sign', '2500', { signed: true }],
  ['money', '-2500', 'clear', '', { signed: true }],
  ['money', '-100', '0', '-100', { signed: true, max: 500 }],
  ['count', '', '0 7', '7'],
  ['count', '99', '9 0 000', '999'],
  ['count', '', '000', '0', { thousandsKey: true }],
  ['count', '4', '000', '4000', { thousandsKey: true, max: 5000 }],
  ['percent', '100', ', 5', '100,', twoDecimals],
  ['percent', '12,34', '5', '12,34', twoDecimals],
  ['percent', '', ', 5', '0,5', twoDecimals],
  ['percent', '12', ', 000', '12'],
  ['percent', '60', 'sign', '60', half],
  ['percent', '40', 'sign 9', '-40', half],
  ['percent', '-40', 'sign', '-40', { signed: true, max: 30 }],
  ['decimal', '', ', , 5', '0,5'],
  ['decimal', '', '000 7', '7'],
  ['decimal', '0,123456', '7', '0,123456'],
  ['decimal', '1234567890', ', 1', '1234567890,'],
  ['year', '', '0 2 0 2 6 1', '2026'],
  ['time', '', '0 9 3 0', '930'],
  ['time', '', '0 0 1 5', '0015'],
  ['time', '999', '9', '9999'],
])('%s "%s", then %s, gives "%s" with %o', (mode, text, keys, expected, options) => {
  // Each key works on the text that the one before it left.
  expect(keysOf(keys).reduce((now, key) => applyPadKey(now, key, mode, options), text)).toBe(expected);
});

// Backspace and clear act on the offered value itself; a digit starts from nothing.
test.each<[PadKey, string]>([
  ['7', '7'],
  ['back', '1250'],
  ['clear', ''],
])('"%s" as the first key over an offered 12500 gives "%s"', (key, expected) => {
  expect(padKeyApplier('money')('12500', key, true)).toBe(expected);
});

test('a pad never shows another number than was typed without saying at which limit it stopped', () => {
  const aKey = fc.constantFrom<PadKey>('0', '1', '5', '9', '000');
  // Year and time are left out, as their length can stop a digit that no limit explains.
  const mode = fc.constantFrom<PadMode>('money', 'count', 'percent', 'decimal');
  fc.assert(
    fc.property(mode, fc.array(aKey), fc.integer({ min: 1, max: 500_000 }), (mode, keys, max) => {
      const options = { max, thousandsKey: true };
      // A percentage ignores "000" without naming a limit, which would let `typed` drift away from
      // `text`.
      const typable = keys.filter((key) => key !== '000' || mode === 'money' || mode === 'count');
      let text = '';
      // The accepted keys strung together, leading zeros included. That is why numbers are
      // compared below: an amount's text stays empty after 0 while this one is "0", and both count
      // as 0.
      let typed = '';
      for (const key of typable) {
        // Asked before the key is applied, since it judges the text as it stood.
        const most = refusedAt(text, key, mode, options);
        const isTooMuch = Number(typed + key) > max;
        expect(most).toBe(isTooMuch ? String(max) : null);
        text = applyPadKey(text, key, mode, options);
        if (!isTooMuch) typed += key;
        expect(Number(text)).toBe(Number(typed));
      }
    }),
  );
});

// Null stands for a key that no limit stopped: a third decimal, a fifth digit of a time, or
// Backspace, even where the amount is already past its maximum.
test.each<[PadMode, string, PadKey, string | null, PadOptions?]>([
  ['percent', '60', '5', '100'],
  ['percent', '-40', '5', '-50', half],
  ['money', '-100', '0', '-500', { signed: true, max: 500 }],
  ['percent', '12,34', '5', null, twoDecimals],
  ['time', '0930', '1', null],
  ['money', '120000', 'back', null, { max: 5 }],
])('%s "%s": "%s" is refused at %j', (mode, text, key, most, options) => {
  expect(refusedAt(text, key, mode, options)).toBe(most);
});

describe('fields of the phone', () => {
  // A date stops at eight digits and ignores clear and "000". A count reaches ten nines here, and
  // the eleventh is refused.
  test.each<[Parameters<typeof applyFieldKey>[2], string, string, string, PadOptions?]>([
    ['date', '0103202', '5 6 clear 000', '01032025'],
    ['date', '01', 'back', '0'],
    ['count', '999999999', '9 9', '9999999999'],
    ['count', '12', '3', '12', { max: 99 }],
    ['money', '5', '000', '5', { signed: true }],
    ['decimal', '5', '000 sign , 2', '5,2'],
    ['decimal', '5', 'clear', ''],
  ])('%s "%s", then %s, gives "%s" with %o', (mode, text, keys, expected, options) => {
    expect(keysOf(keys).reduce((now, key) => applyFieldKey(now, key, mode, options), text)).toBe(expected);
  });
});

// Deleting the last digit gives an empty text, never "0".
test.each<[string, PadKey, boolean, string]>([
  ['1250', '000', false, '1250000'],
  ['1250', '7', true, '7'],
  ['5', 'back', false, ''],
])('the float pad: "%s", then %s (new amount: %s), gives "%s"', (text, key, fresh, expected) => {
  expect(applyMoneyKey(text, key, fresh)).toBe(expected);
});
