import type { BookingHourRow } from '@meradin/wire/booking/bookingSettings';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import { openSalon } from './salon.fixture.ts';

let server: TestServer;
beforeAll(async () => {
  server = await startTestServer();
});
afterAll(() => server.close());

/** From Monday on; a day in brackets is closed. */
const weekOf = (text: string): BookingHourRow[] =>
  text.split(' ').map((day, at) => {
    const [open, close] = day.replace(/[()]/g, '').split('-').map(Number);
    return { weekday: at + 1, open_min: open! * 60, close_min: close! * 60, closed: day.startsWith('(') };
  });

const DAY_OFF = '9-21 9-21 (9-21) 9-21 9-21 9-21 9-21';
const OWN_DAY = '9-21 9-21 (9-21) 9-21 9-21 9-14 9-21';
test.each([
  ['one day off', DAY_OFF, ['09:00', '17:00'], '9-17 9-17 (9-17) 9-17 9-17 9-17 9-17'],
  ['an outlet that closes in the night', DAY_OFF, ['16:00', '01:00'], DAY_OFF.replaceAll('9-21', '16-24')],
  [
    'a closed day of other hours',
    '(10-14) 9-21 9-21 9-21 9-21 9-21 9-21',
    ['09:00', '17:00'],
    '(10-14) 9-17 9-17 9-17 9-17 9-17 9-17',
  ],
  ['an open day of other hours', OWN_DAY, ['09:00', '17:00'], OWN_DAY],
])(
  'when the outlet’s hours change for a month, a week with %s fits, and is as before afterwards',
  async (_, week, [opens_at, closes_at], then) => {
    const { shop } = await openSalon(server);
    const path = `/v1/outlets/${shop.outlet.id}`;
    const hours = async () => (await shop.owner.get(`${path}/booking-settings`)).body.hours.days;
    await shop.owner.put(`${path}/booking-hours`, { days: weekOf(week) });
    await shop.owner.patch(path, { opens_at, closes_at });
    expect(await hours()).toEqual(weekOf(then));
    await shop.owner.patch(path, { opens_at: '09:00', closes_at: '21:00' });
    expect(await hours()).toEqual(weekOf(week));
  },
);
