/*
 * Checks that duration, paid minutes and price stay consistent when a package is edited. Most rows
 * start from a package already sold by paid minutes, the others from its fixed-price form.
 */
import { expect, test } from 'vitest';
import { aConfig, aKelas, aPackage } from '../config.fixture.ts';
import { withPackageFields, withPaidMinutes, withPriceMode } from './packageEdit.ts';

/** 30,000 an hour. */
const config = aConfig({ kelas: [aKelas()] });
const three = aPackage({ duration_min: 180, price: 80_000, sales_days: null });
/**
 * Two of the three hours are paid: 120 minutes at 30,000 an hour make 60,000, replacing the fixed
 * 80,000.
 */
const paid = withPaidMinutes(config, three, 120);

test.each([
  ['costs its paid minutes', paid, [180, 120, 60_000]],
  [
    'has no more paid minutes than minutes',
    withPackageFields(config, paid, { duration_min: 90 }),
    [90, 90, 45_000],
  ],
  ['first gives an hour for free', withPriceMode(config, three, 'paid_minutes'), [180, 120, 60_000]],
  [
    'gives none of a single hour',
    withPriceMode(config, { ...three, duration_min: 60 }, 'paid_minutes'),
    [60, 60, 30_000],
  ],
  ['keeps its price when that is fixed', withPriceMode(config, paid, 'fixed'), [180, null, 60_000]],
  [
    'is sold at a fixed price as a ticket',
    withPackageFields(config, paid, { kind: 'ticket' }),
    [180, null, 60_000],
  ],
  [
    'lasts a quarter of an hour at least',
    withPackageFields(config, three, { duration_min: 10 }),
    [15, undefined, 80_000],
  ],
])('a package %s', (_, sold, figures) => {
  // Paid minutes are null once a fixed price has been set, but undefined where the edit never
  // touched them.
  expect([sold.duration_min, sold.paid_minutes, sold.price]).toEqual(figures);
});
