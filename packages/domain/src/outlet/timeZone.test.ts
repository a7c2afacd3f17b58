/*
 * Checks which zone a device's setting stands for and when a business day should end.
 */
import { expect, test } from 'vitest';
import { outletZoneOf, proposedDayEnd, zoneOffsetMin } from './timeZone.ts';

test.each([
  ['Asia/Makassar', 480],
  ['Asia/Pontianak', 420],
  ['UTC', undefined],
  [undefined, undefined],
])('a device in %s signs up an outlet %s minutes ahead of UTC', (zone, offset) =>
  expect(zoneOffsetMin(outletZoneOf(zone))).toBe(offset),
);

// 02:00 and two hours make 04:00. 03:30 would give 05:30 but stops at the opening, 04:30. 23:59 is
// read as midnight.
test.each([
  ['18:00', '02:00', '04:00'],
  ['04:30', '03:30', '04:30'],
  ['08:00', '22:00', undefined],
  ['17:00', '23:59', '02:00'],
  ['00:00', '23:59', undefined],
  ['', '', undefined],
])('open from %s to %s: the day ends at %s', (opens, closes, end) =>
  expect(proposedDayEnd({ opens, closes })).toBe(end),
);
