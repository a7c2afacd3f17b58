/*
 * Pins how tax invoice serials are taken from an allocation, and how invoice and taxpayer numbers
 * are formatted and validated.
 */
import { describe, expect, test } from 'vitest';
import { consumeNsfp, formatFakturNumber, formatNPWP, isValidNIK, isValidNPWP } from './taxNumbers.ts';

describe('consumeNsfp', () => {
  const range = { rangeStart: 1, rangeEnd: 100 };

  test('hands out the last numbers of a range', () => {
    // The end of the range is inclusive, so 100 is handed out and `nextUnused` then points one
    // past it.
    expect(consumeNsfp({ ...range, nextUnused: 99 }, 2)).toEqual({
      numbers: [99, 100],
      newAllocation: { ...range, nextUnused: 101, exhausted: true },
    });
    // Asking for no numbers succeeds even on an exhausted allocation.
    expect(consumeNsfp({ ...range, nextUnused: 101 }, 0).numbers).toEqual([]);
  });

  test.each([
    [99, 3, 'consumeNsfp: count 3 exceeds remaining 2 in allocation [1-100]'],
    [101, 1, 'consumeNsfp: allocation exhausted (next_unused=101, range_end=100)'],
    [99, -1, 'consumeNsfp: count must be non-negative, got -1'],
  ])('from %i, %i numbers are refused', (nextUnused, count, message) => {
    // An Error object compares the whole message, where a plain string would also match part of
    // it.
    expect(() => consumeNsfp({ ...range, nextUnused }, count)).toThrow(new Error(message));
  });
});

test.each([
  [2025, 123, '010-25.00000123'],
  [2009, 123_456_789, '010-09.123456789'],
])('numbers a tax invoice of %i', (year, serial, text) => {
  // Serials are padded to eight digits, but a ninth digit is kept.
  expect(formatFakturNumber('010', year, serial)).toBe(text);
});

test.each([
  ['01.234.567.8-901.234', true, false, '01.234.567.8-901.234'],
  [' 01 2345678901234 ', true, false, '01.234.567.8-901.234'],
  ['3171234567890123', true, true, '3171234567890123'],
  ['31712345678901', false, false, '31712345678901'],
  ['01.234.567.8-901.23A', false, false, ''],
  [' ', false, false, ''],
])('"%s": NPWP %s, NIK %s', (text, npwp, nik, formatted) => {
  // Spaces and punctuation are ignored: 15 digits are regrouped, while 16 stay plain and also pass
  // as NIK. Fourteen digits are invalid yet come back unchanged, whereas a letter or blank text
  // gives an empty string.
  expect([isValidNPWP(text), isValidNIK(text), formatNPWP(text)]).toEqual([npwp, nik, formatted]);
});
