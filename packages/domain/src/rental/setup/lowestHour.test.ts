/*
 * Checks the cheapest hourly price of a unit as it appears on the bill, with service charge and
 * tax. The first table compares it with a trial sale of one hour, so that the two calculations
 * can't drift apart. The remaining tests cover which windows may compete for the minimum and when
 * there is no price at all.
 */
import { expect, test } from 'vitest';
import { at, openHours } from '../clock/priceWindow.fixture.ts';
import { aCategory, aConfig, aKelas, anOutlet } from '../config.fixture.ts';
import { wib } from '../session.fixture.ts';
import { rentalLowestHour } from './lowestHour.ts';
import { rentalTryPrice } from './tryPrice.ts';

const AT = wib('2026-03-07 19:00');
/**
 * 1,000 basis points are 10%, and the tax is charged even though bapenda_confirmed_at is null.
 */
const collects = {
  settings: { pajak_hiburan_collect: true },
  tax: [{ category_id: 'billiard', pajak_hiburan_bp: 1_000, bapenda_confirmed_at: null }],
};

// Service charge is added before tax: 30,000 + 1,500 = 31,500, and 10% on that gives 34,650. Where
// prices include tax, only the 1,500 is added.
test.each([
  ['nothing on top', {}, {}, 30_000],
  ['tax on top', {}, collects, 33_000],
  ['tax on top, and on the service charge', { service_on_time: true }, collects, 34_650],
  ['tax included', { prices_include_tax: 'include' }, collects, 30_000],
  ['service charge on top', { prices_include_tax: 'include', service_on_time: true }, collects, 31_500],
])('an hour comes to what the bill says: %s', (_, rules, charges, expected) => {
  const config = aConfig({ categories: [aCategory(rules)], outlets: [anOutlet(charges)] });
  // Not a member, because the lowest hour is taken from the normal price and ignores member
  // prices.
  const hour = { outletId: 'jakarta', kelasId: 'regular', startSec: AT, minutes: 60, member: false };
  expect(rentalLowestHour(config, 'T1', AT)).toBe(expected);
  expect(rentalTryPrice(config, hour)).toMatchObject({ result: { timeTotal: expected } });
});

// A closed window carries a price of 0 and would win the minimum if its kind weren't checked. With
// no priced window left the answer is null, since the minimum of an empty list would be Infinity.
test('hours at which nobody plays are not the cheapest', () => {
  const [window] = aKelas().windows;
  const closed = { ...window!, kind: 'closed', price_per_hour: 0 };
  const withWindows = (...windows: (typeof closed)[]) => aConfig({ kelas: [aKelas({ windows })] });
  const evening = { ...window!, price_per_hour: 45_000 };
  expect(rentalLowestHour(withWindows(closed, evening, window!), 'T1', AT)).toBe(30_000);
  expect(rentalLowestHour(withWindows(closed), 'T1', AT)).toBeNull();
});

// Both windows stay configured, but once the outlet opens at 20:00 no open minute falls into
// 10:00-17:00, so 40,000 drops out.
test('hours at which the outlet is closed are not the cheapest', () => {
  const windows = [at('10:00-17:00'), at('17:00-02:00', { name: 'Malam', price_per_hour: 45_000 })];
  const lowestAt = (range: string) => {
    const outlets = [anOutlet({ hours: openHours(range) })];
    return rentalLowestHour(aConfig({ kelas: [aKelas({ windows })], outlets }), 'T1', AT);
  };
  expect([lowestAt('10:00-02:00'), lowestAt('20:00-02:00')]).toEqual([40_000, 45_000]);
});

// Tax is to be collected but no rate is set up for the category. The resulting config error is
// turned into null instead of being thrown.
test('what nobody can rent yet has no price', () => {
  const untaxed = anOutlet({ ...collects, tax: [] });
  expect(rentalLowestHour(aConfig({ outlets: [untaxed] }), 'T1', AT)).toBeNull();
});
