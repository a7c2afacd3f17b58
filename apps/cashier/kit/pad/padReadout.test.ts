import { expect, test } from 'vitest';
import type { FieldMode } from './applyFieldKey';
import { fieldDisplay, groupedAmount, padBoxText } from './fieldDisplay';
import type { PadMode } from './padKeys';
import { padReadout } from './padReadout';

test.each<[PadMode, string, string, string?]>([
  ['money', '', 'Rp 0'],
  ['money', '-', '-Rp 0'],
  ['money', '-2500', '-Rp 2.500'],
  ['percent', '', '0%'],
  ['percent', '-', '-0%'],
  ['percent', '12,5', '12,5%'],
  ['count', '-', '-0 pcs', 'pcs'],
  ['count', '1200', '1.200 pcs', 'pcs'],
  ['decimal', '', '0 kg', 'kg'],
  ['decimal', '1234,50', '1.234,50 kg', 'kg'],
  ['year', '2026', '2026'],
  ['time', '', '00.00'],
  ['time', '9', '09.00'],
  ['time', '930', '09.30'],
  ['time', '1230', '12.30'],
])('a tablet shows %s "%s" as "%s"', (mode, text, shown, unit) => {
  expect(padReadout(text, mode, unit)).toBe(shown);
});

test('a time is written as its language does', () => {
  expect(padReadout('930', 'time', undefined, 'en-US')).toBe('09:30');
});

test.each<[FieldMode, string, string, string]>([
  ['money', '', '', ''],
  ['money', '-', '−Rp 0', '-'],
  ['money', '-2500', '−Rp 2.500', '−2.500'],
  ['percent', '12,5', '12,5%', '12,5'],
  ['count', '12000', '12.000', '12.000'],
  ['decimal', '1234,50', '1.234,50', '1.234,50'],
  ['date', '01032025', '01/03/2025', '01/03/2025'],
  ['date', '010', '01/0', '01/0'],
  ['year', '2026', '2026', '2026'],
])('a phone shows %s "%s" as "%s" in the sheet and "%s" in the box', (mode, text, inSheet, inBox) => {
  expect(fieldDisplay(text, { mode })).toBe(inSheet);
  expect(padBoxText(text, mode)).toBe(inBox);
});

test.each([
  ['', '0'],
  ['-', '−0'],
  [',5', '0,5'],
])('"%s" is grouped as "%s"', (text, shown) => {
  expect(groupedAmount(text)).toBe(shown);
});
