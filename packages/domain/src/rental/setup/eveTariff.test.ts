/*
 * Checks that a tariff put on the evenings before holidays gets the right end, can be read back
 * and can be removed without a trace.
 */
import { expect, test } from 'vitest';
import { at } from '../clock/priceWindow.fixture.ts';
import { rentalEveTariffOf, rentalWithEveTariff } from './eveTariff.ts';

const day = at('10:00-17:00', { name: 'Siang', days: 31 });
const night = at('17:00-02:00', { name: 'Malam', days: 31 });
const weekend = at('00:00-00:00', { name: 'Akhir pekan', days: 96 });
const untilMorning = at('10:00-10:00', { name: 'Libur', days: 64 });
const week = [day, night, weekend, untilMorning];

// Siang ends at 17:00, just where the evening begins, so its evening runs to midnight.
test.each([
  ['Malam', 120],
  ['Siang', 0],
  ['Akhir pekan', 0],
  ['Libur', 600],
])('evenings before holidays cost what "%s" costs, until minute %i', (name, end_min) => {
  const once = rentalWithEveTariff(week, name);
  expect(once.at(-1)).toMatchObject({ name, days: 127, start_min: 1020, end_min, is_holiday_eve: true });
  expect(rentalEveTariffOf(once)).toBe(name);
  expect(rentalWithEveTariff(once, null)).toEqual(week);
});
