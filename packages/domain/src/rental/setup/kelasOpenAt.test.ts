/*
 * Runs an outlet through one or more changes of opening hours and checks the price windows its
 * class ends up with. Each row gives the starting windows, the ranges applied in turn and the
 * windows expected after the last one. The result of one change is the input of the next, so a row
 * can show what survives in between.
 */
import { expect, test } from 'vitest';
import { at, openHours } from '../clock/priceWindow.fixture.ts';
import { aConfig, aKelas, anOutlet } from '../config.fixture.ts';
import type { RentalPriceWindow } from '../types.ts';
import { rentalKelasOpenAt } from './kelasOpenAt.ts';

const day = at('10:00-17:00');
const night = (range: string) => at(range, { name: 'Malam', price_per_hour: 55_000 });
const holiday = (range: string) => at(range, { name: 'Libur', price_per_hour: 60_000, is_holiday: true });

test.each<[string, RentalPriceWindow[], string[], RentalPriceWindow[]]>([
  [
    'the afternoon’s price outlasts a month of evenings',
    [day, night('17:00-02:00'), holiday('10:00-02:00')],
    ['20:00-02:00', '10:00-02:00'],
    [day, night('17:00-02:00'), holiday('10:00-02:00')],
  ],
  [
    'hours that had no price take that of the closed time before them',
    [day, night('17:00-20:00')],
    ['20:00-04:00'],
    [day, night('17:00-04:00')],
  ],
  [
    'a holiday goes along to hours apart from the old ones',
    [day, holiday('10:00-17:00')],
    ['20:00-02:00'],
    [day, at('20:00-02:00'), holiday('10:00-17:00'), holiday('20:00-02:00')],
  ],
])('%s', (_, windows, opening, expected) => {
  let config = aConfig({
    kelas: [aKelas({ windows })],
    outlets: [anOutlet({ hours: openHours('10:00-02:00') })],
  });
  // Only classes that follow no other and are rented at the outlet come back, so replacing the
  // whole list works here because the config has a single class.
  for (const range of opening) {
    const hours = openHours(range);
    config = {
      ...config,
      kelas: rentalKelasOpenAt(config, 'jakarta', hours),
      outlets: [anOutlet({ hours })],
    };
  }
  // The comparison covers order too: a copy made for new hours stands right after the window it
  // came from.
  expect(config.kelas[0]?.windows).toEqual(expected);
});
