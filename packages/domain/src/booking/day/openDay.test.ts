/*
 * Holds offered slots, the open day, the board, the arrival banner and seated visits to one answer
 * about which date an hour belongs to. Random opening, closing and cutoff times make a day, one
 * slot offered on it becomes a booking, and the others must find that booking under the same date.
 * A table then pins the moment at which one outlet day turns into the next. Both work at UTC+7.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { addDays } from '../../schedule/businessDay.ts';
import { openDayAt, openDaysOf } from '../../schedule/openDay.ts';
import { clockMinutes } from '../../text/clockMinutes.ts';
import { arrivalBanner } from './arrivals.ts';
import { boardColumns } from './board.ts';
import { aBooking, aDay, DATE } from './day.fixture.ts';
import { seatedVisits } from './seated.ts';
import { slotsFromDay } from './slotsFromDay.ts';

const HOUR_MS = 3_600_000;
/**
 * Half hours as texts, from 00:00 to 23:30: 19 becomes 09:30.
 */
const clock = fc.integer({ min: 0, max: 47 }).map((half) => {
  const hour = String(Math.floor(half / 2)).padStart(2, '0');
  return `${hour}:${half % 2 ? '30' : '00'}`;
});

test('whatever hour of an evening is offered belongs to it: on the schedule, for whoever works, and in the chair', () => {
  fc.assert(
    fc.property(clock, clock, clock, fc.nat(), (opens_at, closes_at, day_end_cutoff_time, pick) => {
      const days = openDaysOf({ opens_at, closes_at, day_end_cutoff_time, utc_offset_min: 420 });
      // Read from the same texts as the open days, so that both sides work with the same hours.
      const fallback = { open_min: clockMinutes(opens_at)!, close_min: clockMinutes(closes_at)! };
      // Andi has the days off around it.
      const day = aDay([], { ...days, hours: { days: [], fallback } });
      const slots = slotsFromDay(day, {
        date: DATE,
        stepMin: 15,
        earliestMs: null,
        nowMs: 0,
        services: [{ duration_min: 15, buffer_min: 0, staff_id: 'andi', assistant_staff_id: null }],
      });
      // The remainder turns whatever number was drawn into a valid index: 7 among 5 slots is the
      // third. Without slots this line throws, so a day that offers nothing fails too.
      const slot = slots[pick % slots.length]!.lines[0]!;
      const [starts_at, ends_at] = [slot.starts_ms, slot.ends_ms].map((ms) => new Date(ms).toISOString());
      const span = { starts_at: starts_at!, ends_at: ends_at!, block_until: ends_at! };
      const [line] = aBooking('kania', [{ from: '10:00', to: '11:00' }]).lines;
      const visit = { ...aBooking('kania', [{ from: '10:00', to: '11:00' }]), ...span };
      // Arrived on the minute, so seatedVisits shifts nothing for being late.
      const kania = { ...visit, lines: [{ ...line!, ...span }], arrived_at: starts_at! };

      expect(openDayAt(days, slot.starts_ms)).toBe(DATE);
      const query = {
        nowMs: slot.starts_ms,
        graceMin: 10,
        ownBusy: null,
        ownDeviceId: null,
        ownDeviceName: '',
      };
      // Asks for the dates before and after as well: a visit past midnight must not show up twice.
      const shownOn = [-1, 0, 1].filter((ahead) => {
        const columns = boardColumns({ ...day, bookings: [kania] }, { ...query, date: addDays(DATE, ahead) });
        return columns.some(({ blocks }) => blocks.length > 0);
      });
      expect(shownOn).toEqual([0]);
      const expected = arrivalBanner(
        { ...day, bookings: [kania] },
        { date: DATE, now: slot.starts_ms, lookBackMin: 60 },
      );
      expect(expected?.booking.id).toBe('kania');
      // Without withPaid, only bookings with this status count as seated.
      const seated = { ...day, bookings: [{ ...kania, status: 'arrived' as const }] };
      expect(seatedVisits(seated, slot.ends_ms - 1)).toHaveLength(1);
    }),
    { seed: 95, numRuns: 200 },
  );
});

test.each([
  ['closed at nine, and busy on the night before a holiday', { opens_at: '09:00', closes_at: '21:00' }, 4],
  ['open until five', { opens_at: '18:00', closes_at: '05:00', day_end_cutoff_time: '03:00' }, 5],
  ['open again at three', { opens_at: '03:00', closes_at: '15:00' }, 3],
  [
    'books that end after it has opened again',
    { opens_at: '04:00', closes_at: '20:00', day_end_cutoff_time: '05:00' },
    4,
  ],
  ['never closed', { opens_at: '00:00', closes_at: '00:00', day_end_cutoff_time: '04:00' }, 0],
  ['nobody has said its hours', { opens_at: '', closes_at: '', day_end_cutoff_time: '04:00' }, 4],
])('the day of an outlet: %s', (_, outlet, hour) => {
  const days = openDaysOf({ ...outlet, utc_offset_min: 420 });
  // Has to use the offset given above in minutes: 420 is +07:00.
  const turn = Date.parse(`${DATE}T00:00:00+07:00`) + hour * HOUR_MS;
  // The last millisecond before the turn is still the day before; the turn itself is the new day.
  expect([turn - 1, turn].map((ms) => openDayAt(days, ms))).toEqual([addDays(DATE, -1), DATE]);
});
