/*
 * Changes an outlet's opening hours on a running test server and reads back its booking week. Each
 * case puts the outlet on 10:00 to 22:00, stores a week, changes the outlet's hours and then
 * changes them back. The cases differ in whether the stored week moves along.
 */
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
    // '(10-22)' in third place becomes weekday 3, 600 to 1320, closed: a closed day still carries
    // hours.
    return { weekday: at + 1, open_min: open! * 60, close_min: close! * 60, closed: day.startsWith('(') };
  });

const DAY_OFF = '10-22 10-22 (10-22) 10-22 10-22 10-22 10-22';
const OTHER_DAY = '10-22 10-22 (10-22) 10-22 10-22 10-14 10-22';
const CLOSED_OTHER = '(12-14) 10-22 10-22 10-22 10-22 10-22 10-22';
/**
 * Days in brackets are replaced, too, as long as they read 10-22; (12-14) stays as it is.
 */
const all = (week: string, hours: string) => week.replaceAll('10-22', hours);
test.each([
  ['goes along', DAY_OFF, '10:00', '17:00', all(DAY_OFF, '10-17')],
  ['ends at midnight where the outlet doesn’t', DAY_OFF, '16:00', '01:00', all(DAY_OFF, '16-24')],
  ['keeps what a closed day had', CLOSED_OTHER, '10:00', '17:00', all(CLOSED_OTHER, '10-17')],
  ['stays where an open day has other hours', OTHER_DAY, '10:00', '17:00', OTHER_DAY],
  ['stays where the outlet never closes', DAY_OFF, '', '', DAY_OFF],
  ['stays where it had others before', all(DAY_OFF, '9-21'), '', '', all(DAY_OFF, '9-21')],
])('while an outlet has other hours, its week %s, and is as before afterwards', async (...of) => {
  const [, week, opens_at, closes_at, then] = of;
  const { shop } = await openSalon(server);
  const path = `/v1/outlets/${shop.outlet.id}`;
  const opens = (change: object) => shop.owner.patch(path, change);
  const hours = async () => (await shop.owner.get(`${path}/booking-settings`)).body.hours.days;
  // The outlet's hours come before the week, since days count as the outlet's own only if they
  // equal its hours just before a change.
  await opens({ opens_at: '10:00', closes_at: '22:00' });
  await shop.owner.put(`${path}/booking-hours`, { days: weekOf(week) });
  await opens({ opens_at, closes_at });
  expect(await hours()).toEqual(weekOf(then));
  await opens({ opens_at: '10:00', closes_at: '22:00' });
  expect(await hours()).toEqual(weekOf(week));
});
