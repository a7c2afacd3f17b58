/*
 * These tests pin down the small rules a till uses when a shift opens or has just closed: which
 * float amounts to offer, how the last shift is summed up, when a late close needs explaining, how
 * tall the keys are and who counts the drawer blind. Most are tables of input and expected answer.
 * The one on close notices also goes through the till's local storage: it saves, reads and clears
 * one there.
 */
import { expect, test } from 'vitest';
import type { PriorClosedShift } from '../api/shift/shifts';
import { setStringSync } from '../api/storage/fastStorage';
import { translate } from '../i18n/translate';
import { cashCountBlindFor } from './cashCount';
import { clearCloseShiftNotice, loadCloseShiftNotice, saveCloseShiftNotice } from './closeShiftNotice';
import { floatPresets, priorDrawerCount } from './open/openingFloat';
import { openShiftKeyHeight, openShiftOverflows } from './open/phoneKeyHeight';
import { priorShiftLine } from './open/priorShift';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);

/**
 * Closes 36,000,000 ms, or ten hours, before the moment of the call, so the expected "10 jam lalu"
 * holds whenever the tests run. Each case changes only the fields it is about.
 */
const aPriorShift = (more: Partial<PriorClosedShift> = {}): PriorClosedShift => ({
  shift_id: 'kemarin',
  closed_at: new Date(Date.now() - 36_000_000).toISOString(),
  cashier_name: 'Dimas',
  closed_by_name: 'Dimas',
  auto_closed: false,
  opening_float: 300_000,
  counted_cash: 412_500,
  variance: 0,
  ...more,
});

// An amount appears in one place only. With 500,000 both as the opening float and in the drawer,
// `last` becomes null and the round 500,000 drops out of `amounts`. A shift that was closed
// automatically offers no drawer count, even though `counted_cash` holds 412,500, and zero is
// never offered.
test.each<[Partial<PriorClosedShift>, ReturnType<typeof floatPresets>]>([
  [{}, { last: 300_000, drawer: 412_500, amounts: [200_000, 500_000, 1_000_000] }],
  [
    { opening_float: 500_000, counted_cash: 500_000 },
    { last: null, drawer: 500_000, amounts: [200_000, 1_000_000] },
  ],
  [{ auto_closed: true }, { last: 300_000, drawer: null, amounts: [200_000, 500_000, 1_000_000] }],
  [
    { opening_float: 0, counted_cash: 0 },
    { last: null, drawer: null, amounts: [200_000, 500_000, 1_000_000] },
  ],
])('after a shift with %o it offers each amount once', (more, expected) => {
  const prior = aPriorShift(more);
  expect(floatPresets(prior.opening_float, priorDrawerCount(prior))).toEqual(expected);
});

// The cashier gets a detail line only where the summary doesn't name them: Maya closed for Dimas,
// or the close was automatic. An empty closer name falls back to the cashier. An automatic close
// hides its variance, so the -1 reads "Tidak dihitung" and not as a shortage.
test.each<[Partial<PriorClosedShift>, string, string[], string]>([
  [
    { net_sales_pretax: 4_386_000 },
    'Ditutup Dimas, 10\u00a0jam\u00a0lalu',
    ['Penjualan bersih Rp 4.386.000'],
    'Cocok',
  ],
  [
    { closed_by_name: 'Maya', variance: -25_000 },
    'Ditutup Maya, 10\u00a0jam\u00a0lalu',
    ['Kasir Dimas'],
    'Kurang Rp 25.000',
  ],
  [{ closed_by_name: '', variance: 500 }, 'Ditutup Dimas, 10\u00a0jam\u00a0lalu', [], 'Lebih Rp 500'],
  [
    { auto_closed: true, variance: -1 },
    'Ditutup otomatis, 10\u00a0jam\u00a0lalu',
    ['Kasir Dimas'],
    'Tidak dihitung',
  ],
])('tells of a shift with %o', (more, summary, details, label) => {
  // `toMatchObject` lets further fields pass but compares arrays in full length, so the empty
  // `details` proves that nothing is listed.
  expect(priorShiftLine(aPriorShift(more), t, 'id-ID')).toMatchObject({ summary, details, chip: { label } });
});

test('explains a close that came too late, until the next shift is open', () => {
  const notice = { shiftId: 'kemarin', kind: 'auto_closed', countedCash: 412_500, at: 1 } as const;
  saveCloseShiftNotice(notice);
  expect(priorShiftLine(aPriorShift(), t, 'id-ID').notice).toContain('Rp 412.500');
  clearCloseShiftNotice('kemarin');
  expect(loadCloseShiftNotice('kemarin')).toBeNull();
  // Names the right shift and kind but lacks `countedCash` and `at`: such a record must load as
  // null, not as half a notice.
  setStringSync('meradin-closeshift-notice-v1-kemarin', '{"v":2,"shiftId":"kemarin","kind":"auto_closed"}');
  expect(loadCloseShiftNotice('kemarin')).toBeNull();
});

// A height of 0 gives full keys of 64 and no overflow, although it is less than the 300 taken up
// by the rest. Between 800 and 460 the keys shrink from 64 to 40.
test.each([
  [0, 200, 64, false],
  [800, 200, 64, false],
  [640, 200, 52, false],
  [460, 200, 40, true],
])('in a height of %i above a content of %i the keys are %i high', (height, content, expected, overflows) => {
  expect(openShiftKeyHeight({ height, rest: 300, content })).toBe(expected);
  expect(openShiftOverflows({ height, rest: 300 })).toBe(overflows);
});

// An outlet without a setting counts as blind for a cashier. A manager sees the figures even where
// the outlet counts blind.
test.each([
  [null, 'cashier', true],
  [true, 'cashier', true],
  [true, 'manager', false],
  [false, 'cashier', false],
  [null, null, false],
] as const)('outlet counts blind: %s, role %s', (outlet, role, expected) => {
  expect(cashCountBlindFor(outlet, role)).toBe(expected);
});
