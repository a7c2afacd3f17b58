import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { pickupTimes, wallClock } from './siteTimes.ts';

test.each([
  ['the last quarter before closing', '08:00', '22:00', '21:08', ['21.30', '21.45']],
  ['nothing that would be ready too late', '08:00', '22:00', '21:45', []],
  ['nothing before opening', '08:00', '22:00', '06:00', []],
  ['the hours after midnight', '18:00', '00:30', '23:40', ['00.00', '00.15']],
  ['a time of its own, then whole quarters', '', '', '12:01', ['12.25', '12.30', '12.45', '13.00']],
])('guests choose %s', (_, opens_at, closes_at, clock, times) => {
  const outlet = { opens_at, closes_at, utc_offset_min: 420 } as Outlet;
  const now = new Date(`2026-12-24T${clock}:00+07:00`);
  const offered = pickupTimes(outlet, 20, now).map((time) => wallClock(outlet, time, 'id'));
  expect(opens_at ? offered : offered.slice(0, 4)).toEqual(times);
});
