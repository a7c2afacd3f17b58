/*
 * Prices one package start built from fixtures, to see that its time and its dishes are each taxed
 * at their own rate.
 */
import { aCategory, aConfig, anOutlet, aPackage } from '@meradin/domain/rental/config.fixture';
import { clock } from '@meradin/domain/rental/session/record.fixture';
import { expect, test } from 'vitest';
import { startEstimate } from './startEstimate';

test('the food of a package is asked for with its own tax, also where a hall had chosen another', () => {
  const fries = { unitPrice: 60_000, taxCode: 'PB1', taxBp: 1_000, taxInclusive: false, itemId: 'fries' };
  // In basis points: 4.000 is 40 percent on the time, beside 1.000 or 10 percent on the fries.
  const tax = [{ category_id: 'billiard', pajak_hiburan_bp: 4_000, bapenda_confirmed_at: null }];
  const config = aConfig({
    categories: [aCategory({ fnb_tax_mode: 'category' })],
    outlets: [anOutlet({ settings: { pajak_hiburan_collect: true }, tax })],
    // Two hours cost 60.000: half of the price is for the fries.
    packages: [aPackage({ price: 100_000, items: [{ item_variant_id: 'fries-1', qty: 1 }] })],
  });
  const start = { config, tableId: 'T1', nowSec: clock('15:00'), packageId: 'two-hours', minutes: 120 };
  const estimate = startEstimate({ ...start, isMember: false, prices: { 'fries-1': fries } });
  // Of 100.000 each half is taxed apart: 70.000 for the time and 55.000 for the fries make
  // 125.000.
  expect(estimate?.total).toBe(50_000 * 1.4 + 50_000 * 1.1);
});
