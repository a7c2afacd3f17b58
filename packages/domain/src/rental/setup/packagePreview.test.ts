/*
 * Checks how a package price is divided between playing time and items, and what the guest pays
 * after tax.
 */
import { expect, test } from 'vitest';
import { aConfig, anOutlet, aPackage } from '../config.fixture.ts';
import { wib } from '../session.fixture.ts';
import { rentalPackagePreview } from './packagePreview.ts';

const tax = [
  { category_id: 'billiard', pajak_hiburan_bp: 1000, bapenda_confirmed_at: '2026-01-01T00:00:00Z' },
];
/**
 * Without a service charge, tax is the only thing added to the package price.
 */
const outlet = anOutlet({ service_charge_bp: 0, settings: { pajak_hiburan_collect: true }, tax });
const config = aConfig({ outlets: [outlet] });
/** Two hours are worth 60,000, the two drinks 20,000: the package is a quarter cheaper. */
const sold = aPackage({ price: 60_000, duration_min: 120, items: [{ item_variant_id: 'tea', qty: 2 }] });
const tea = { unitPrice: 10_000, taxCode: 'PB1', taxBp: 1000, taxInclusive: false, itemId: 'tea-item' };
const preview = (prices: Parameters<typeof rentalPackagePreview>[4]) =>
  rentalPackagePreview(config, 'jakarta', sold, wib('2026-03-04 19:00'), prices);

// The parts are worth 80,000 and sell for 60,000, so each counts for three quarters: 45,000 for
// time and 7,500 per drink. Tax of 4,500 + 2 × 750 brings the total to 66,000.
test('a package is split by what its parts are worth, and each part bears its own tax', () => {
  expect(preview({ tea })).toMatchObject({
    guestPays: 66_000,
    timeShare: 45_000,
    timeTax: 4_500,
    items: [{ amount: 7_500 }, { amount: 7_500 }],
  });
});

// A missing item price comes back as a code, not as an exception.
test('a package can’t be priced without the price of what is in it', () => {
  expect(preview({})).toEqual({ code: 'package_item_unpriced' });
});
