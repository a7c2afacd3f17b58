import { expect, test } from 'vitest';
import { titipanHoursAreDefault, titipanReadyAt, titipanReadyTomorrow } from './titipanReadyAt.ts';

const JAKARTA = 420;

/** Local times of 10 and 11 June, as the shop reads them. */
const at = (local: string) => new Date(`2025-06-${local.replace(' ', 'T')}:00+07:00`).toISOString();

test.each([
  ['10 10:15', 120, '10 13:00'],
  ['10 10:00', 120, '10 12:00'],
  ['10 19:30', 60, '10 21:00'],
  ['10 19:45', 70, '10 21:00'],
  ['10 20:10', 60, '11 08:00'],
  ['10 20:00', 60, '11 08:00'],
  ['10 05:00', 0, '10 08:00'],
  ['10 10:15', -600, '10 11:00'],
])('received on %s with %i minutes of work it is ready on %s', (received, minutes, ready) => {
  expect(titipanReadyAt(at(received), minutes, null, null, JAKARTA)).toBe(at(ready));
});

test.each([
  ['20:00', '02:00', '11 01:30', '11 02:00'],
  ['20:00', '02:00', '10 23:10', '11 00:00'],
  ['20:00', '02:00', '11 03:00', '11 20:00'],
  ['08:30', '20:30', '10 20:10', '10 20:30'],
  ['08:30:00', ' 9:15', '10 08:40', '10 09:00'],
  ['00:00', '00:00', '10 23:10', '11 00:00'],
  ['09:00', 'malam', '10 08:10', '10 09:00'],
  ['09:00', '24:00', '10 07:10', '10 08:00'],
])('open from %s to %s, due on %s it is ready on %s', (opens, closes, due, ready) => {
  expect(titipanReadyAt(at(due), 0, opens, closes, JAKARTA)).toBe(at(ready));
});

test.each([
  [null, null, '10 10:15', '11 11:00'],
  [null, null, '10 22:00', '11 21:00'],
  [null, null, '10 06:00', '11 08:00'],
  ['20:00', '02:00', '10 03:00', '11 20:00'],
])('open from %s to %s, "tomorrow" for an order of %s is %s', (opens, closes, received, ready) => {
  expect(titipanReadyTomorrow(at(received), opens, closes, JAKARTA)).toBe(at(ready));
});

test('one unreadable time makes the hours the default ones', () => {
  expect(titipanHoursAreDefault('09:00', '17:00')).toBe(false);
  expect(titipanHoursAreDefault('09:00', null)).toBe(true);
});
