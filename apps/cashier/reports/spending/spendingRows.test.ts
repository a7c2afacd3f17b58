/*
 * Checks the sums of a wage advance under three chips, filtering and adding up as the pane does.
 */
import { expect, test } from 'vitest';
import type { PengeluaranEntry } from '../../api/shift/spending';
import { findSpending, totals } from './spendingRows';

/**
 * Holds just the fields that filtering and summing read here; the cast covers the rest.
 */
const entry = (amount_minor: number, more: Partial<PengeluaranEntry>) =>
  ({
    kind: 'till',
    counts: true,
    bucket: 'expense',
    money_source: 'drawer',
    amount_minor,
    ...more,
  }) as PengeluaranEntry;

test('an advance left the drawer once, and is a cost once it is kept back from wages', () => {
  const entries = [
    entry(100_000, { bucket: 'not_expense', purpose: { kind: 'staff_advance' } }),
    entry(100_000, { kind: 'expense', money_source: 'advance' }),
    entry(700_000, { kind: 'expense', money_source: 'bank' }),
  ];
  const sums = (['all', 'expense', 'not'] as const).map(
    (chip) =>
      totals(
        findSpending(entries, chip, '', () => ''),
        chip,
      ).total,
  );
  // 'all' skips the kept-back wages, 'expense' skips the pay-out: 100,000 + 700,000 either way.
  expect(sums).toEqual([800_000, 800_000, 100_000]);
});
