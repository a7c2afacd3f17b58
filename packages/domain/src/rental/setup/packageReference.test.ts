/*
 * Checks package prices against the class they belong to: the normal price of the time, the price
 * of paid minutes, the suggestions for a category and the warnings about odd prices. Expected
 * figures come from the hourly price of the class, or of the class it follows, times the hours of
 * the package.
 */
import { describe, expect, test } from 'vitest';
import { aPriceWindow, at } from '../clock/priceWindow.fixture.ts';
import { aConfig, aKelas, aPackage } from '../config.fixture.ts';
import {
  rentalPackageNormal,
  rentalPackagePaidReference,
  rentalPackageSuggestions,
} from './packageReference.ts';
import { rentalPriceWarnings } from './priceWarnings.ts';

test('a package compares with the hours it sells in', () => {
  const windows = [
    at('10:00-17:00', { days: 31, price_per_hour: 30_000 }),
    at('17:00-02:00', { days: 31, price_per_hour: 45_000 }),
  ];
  const config = aConfig({ kelas: [aKelas({ windows })] });
  // Sale starts at 600, which is 10:00, so the evening's 45,000 stays out: two hours make 60,000
  // and 90 minutes 45,000.
  const byDay = aPackage({ sales_days: 31, sales_start_min: 600 });
  expect(rentalPackageNormal(config, byDay)).toBe(60_000);
  expect(rentalPackagePaidReference(config, byDay, 90)).toBe(45_000);
  // A package whose class doesn't exist has no normal price, and null keeps that apart from a
  // price of 0.
  expect(rentalPackageNormal(config, aPackage({ kelas_id: 'gone' }))).toBeNull();
});

// The leader's 30,000 plus the offset of 10,000 gives 40,000 an hour, so 80,000 for two. With the
// leader missing there is nothing to add the offset to, hence null.
test('a class without prices of its own takes those it follows', () => {
  const vip = aKelas({ id: 'vip', windows: [], follows_kelas_id: 'regular', follows_offset: 10_000 });
  const sold = aPackage({ kelas_id: 'vip' });
  expect(rentalPackageNormal(aConfig({ kelas: [vip, aKelas()] }), sold)).toBe(80_000);
  expect(rentalPackageNormal(aConfig({ kelas: [vip] }), sold)).toBeNull();
});

describe('rentalPackageSuggestions', () => {
  const suggest = (config: Parameters<typeof rentalPackageSuggestions>[0]) =>
    rentalPackageSuggestions(config, 'billiard').map(({ name, kelasId, price, paidMinutes }) => {
      return { name, kelasId, price, paidMinutes };
    });
  const paid = { name: 'Main 3 jam bayar 2', kelasId: 'regular', price: 60_000, paidMinutes: 120 };

  test('leaves out what is sold already and what no class can have', () => {
    // The name differs from the suggestion in case and spacing only, and still counts as sold
    // already.
    const config = aConfig({ packages: [aPackage({ name: ' paket  SIANG 2 jam' })] });
    expect(suggest(config)).toEqual([
      { name: 'Paket 2 jam + 2 es teh', kelasId: 'regular', price: 54_000, paidMinutes: null },
      paid,
    ]);
    // Where paid prices aren't available, the same offer remains at the same 60,000, but as a
    // fixed price without paid minutes.
    expect(suggest({ ...config, paid_price_available: false })[1]).toEqual({ ...paid, paidMinutes: null });
  });

  test('finds the better class by its name, and the regular one whatever it is called', () => {
    // Listed first and named in lower case, this class must still not be taken for the regular
    // one, because it follows another.
    const vip = aKelas({ id: 'k1', name: 'vip', follows_kelas_id: 'k2' });
    const config = aConfig({ kelas: [vip, aKelas({ id: 'k2', name: 'Meja kayu' })] });
    // The first three suggestions go to the class that follows none, the last to the better one.
    expect(suggest(config).map(({ kelasId }) => kelasId)).toEqual(['k2', 'k2', 'k2', 'k1']);
    expect(suggest(aConfig({ categories: [] }))).toEqual([]);
  });
});

// The weekend hour costs 40,000, so a holiday at 25,000 and a member price of 41,000 both stand
// out.
test('warns of prices that look like a slip', () => {
  const windows = [
    at('10:00-02:00', { name: 'Akhir pekan', days: 96, member_price_per_hour: 41_000 }),
    at('10:00-02:00', { name: 'Libur', is_holiday: true, price_per_hour: 25_000 }),
  ];
  // Two hours are normally 80,000: one rupiah more is enough for a warning, the exact amount
  // isn't. The package with tea may cost more, as its price also covers the drink.
  const packages = [
    aPackage({ price: 80_001 }),
    aPackage({ id: 'with-tea', price: 90_000, items: [{ item_variant_id: 'tea', qty: 1 }] }),
    aPackage({ id: 'fair', price: 80_000 }),
  ];
  expect(rentalPriceWarnings(aConfig({ kelas: [aKelas({ windows })], packages }))).toEqual([
    { code: 'holiday_cheaper_than_weekend', kelasId: 'regular', holiday: 25_000, weekend: 40_000 },
    { code: 'member_above_price', kelasId: 'regular', window: 'Akhir pekan' },
    { code: 'package_above_normal', packageId: 'two-hours', price: 80_001, normal: 80_000 },
  ]);
  // With holiday prices alone there is no weekend price to compare them with, so nothing is
  // reported.
  const onlyHolidays = aKelas({ windows: [aPriceWindow({ is_holiday: true })] });
  expect(rentalPriceWarnings(aConfig({ kelas: [onlyHolidays, aKelas({ id: 'vip' })] }))).toEqual([]);
});
