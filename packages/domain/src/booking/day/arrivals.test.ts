/*
 * Plays through what the front desk meets in a day: whom to greet, what a late or early customer
 * takes from others, who can step in, how prepaid money counts within a group, and who is still
 * busy with a customer. Bookings are built from clock times on a fixture day, and the current time
 * is passed in. Most tests then change a single fact, such as a booking or a staff record, and
 * compare the answers.
 */
import { expect, test } from 'vitest';
import {
  absentToday,
  arrivalBanner,
  groupSplit,
  insteadOfLate,
  lateClash,
  otherDayClash,
  takenMeanwhile,
  worthShortening,
} from './arrivals.ts';
import { aBooking, aDay, at, DATE, ms } from './day.fixture.ts';
import { fittingFor, freeFor } from './moves.ts';
import { seatedVisits } from './seated.ts';

const rina = aBooking('rina', [{ from: '10:00', to: '11:00' }]);

test('greets whoever is expected about now, the first one first', () => {
  const day = aDay([
    aBooking('soon', [{ from: '10:15', to: '11:00' }]),
    aBooking('early', [{ from: '09:30', to: '10:00' }]),
    aBooking('later', [{ from: '10:16', to: '11:00' }]),
    aBooking('unpaid', [{ from: '10:00', to: '11:00' }], { status: 'pending_dp' }),
  ]);
  // Both ends count: 30 minutes back is 09:30 and the default 15 ahead is 10:15, so 10:16 is out.
  // The unpaid booking drops out by its status.
  const due = arrivalBanner(day, { date: DATE, now: ms('10:00'), lookBackMin: 30 });
  expect([due?.booking.id, due?.others.map(({ id }) => id)]).toEqual(['early', ['soon']]);
});

// Begun at 10:20, the hour would last until 11:20. A next start at 11:12 leaves 52 minutes, in
// steps of five 50. From 10:55 only 35 are left, less than two thirds of 60, so nothing is
// offered. The 2 minutes until 10:22 are raised to 5, and a start at 11:20 doesn't clash.
test.each([
  ['11:12', 52, 50],
  ['10:55', 35, null],
  ['10:22', 5, null],
  ['11:20', undefined, undefined],
])('who comes 20 minutes late has so long until %s: %s, and is offered %s', (next, minutes, offered) => {
  const day = aDay([rina, aBooking('joko', [{ from: next, to: '12:00' }])]);
  const clash = lateClash(rina, day, ms('10:20'), 10);
  expect(clash?.shortenToMin).toBe(minutes);
  expect(clash && worthShortening(rina.lines[0]!, clash)).toBe(clash ? offered : null);
  if (clash) expect(insteadOfLate(rina, day, ms('10:20'), clash)).toEqual([{ id: 'budi', name: 'Budi' }]);
});

test('who comes late hears that their person serves somebody else by now, and who is free', () => {
  const busy = { staff_id: 'andi', since: at('10:10'), device_id: null, device_name: '' };
  // With ten minutes of grace, lateness begins at 10:10, so 10:09 gives nothing. Somebody who is
  // done within five minutes isn't reported either: at 10:20, 10:24 is only four away.
  const taken = (until: string, now: string) =>
    takenMeanwhile(rina, aDay([rina], { busy: [{ ...busy, est_until: at(until) }] }), ms(now), 10);
  expect(taken('11:30', '10:20')).toMatchObject([
    { staffName: 'Andi', untilMs: ms('11:30'), free: [{ name: 'Budi' }] },
  ]);
  // Nearly done, or still in time.
  expect([taken('10:24', '10:20'), taken('11:30', '10:09')]).toEqual([[], []]);
});

test('who comes a day early hears who could serve them now', () => {
  const tomorrow = '2026-10-29';
  const early = aBooking('early', [{ from: '10:00', to: '11:00' }]);
  // The booking and its lines move together, because the shift to the present is taken from the
  // booking's start and then added to the times of its lines.
  const moved = {
    ...early,
    starts_at: at('10:00', tomorrow),
    lines: early.lines.map((line) => ({
      ...line,
      starts_at: at('10:00', tomorrow),
      ends_at: at('11:00', tomorrow),
      block_until: at('11:00', tomorrow),
    })),
  };
  // The booking's own lines don't make Andi busy. Begun at 10:30 it would run until 11:30, so only
  // Rina's hour until 11:00 stands in its way.
  expect(otherDayClash(moved, aDay([moved]), ms('10:30'))).toEqual([]);
  expect(otherDayClash(moved, aDay([moved, rina]), ms('10:30'))).toMatchObject([
    { staffName: 'Andi', untilMs: ms('11:00'), free: [{ id: 'budi', name: 'Budi' }] },
  ]);
});

test('what was paid ahead counts for the first guest, and the rest goes back', () => {
  const lines = [
    { from: '10:00', to: '11:00', price_snapshot_minor: 100_000 },
    { from: '10:00', to: '11:00', price_snapshot_minor: 50_000, guest_no: 2, guest_name: 'Sari' },
  ];
  const group = aBooking('group', lines, { dp_paid: 120_000 });
  // The first guest's 100,000 comes off the 120,000, and the other 20,000 isn't counted towards
  // Sari's bill. With one guest left there is no excess to report.
  expect(groupSplit(group)).toMatchObject({ guests: [{ bill: 100_000 }, { name: 'Sari' }], excess: 20_000 });
  expect(groupSplit({ ...group, lines: group.lines.slice(0, 1) }).excess).toBe(0);
});

test('somebody takes over from a colleague only what fits', () => {
  const day = aDay([rina, aBooking('joko', [{ from: '10:30', to: '11:30', staff_id: 'budi' }])]);
  const to = { from: 'andi', to: 'budi', date: DATE };
  // Budi's booking from 10:30 overlaps Rina's hour until 11:00; without it he can take over, but
  // not for another date.
  expect(freeFor(day, rina, to)).toBe(false);
  expect(freeFor({ ...day, bookings: [rina] }, rina, to)).toBe(true);
  expect(freeFor({ ...day, bookings: [rina] }, rina, { ...to, date: '2026-10-29' })).toBe(false);
  // Two who were promised one hour can't both go to the same colleague.
  const sari = aBooking('sari', [{ from: '10:30', to: '11:30' }]);
  const wati = aBooking('wati', [{ from: '11:30', to: '12:00' }]);
  const theirs = [rina, sari, wati];
  // Rina's hour goes over first, so Sari's from 10:30 no longer fits, while Wati's begins after
  // Rina's has ended.
  expect(fittingFor({ ...day, bookings: theirs }, theirs, to)).toEqual([rina, wati]);
});

test('whoever serves a customer by appointment is taken for as long as that lasts from when they came', () => {
  const lines = [
    { from: '10:00', to: '10:30' },
    { from: '10:30', to: '11:30', staff_id: 'budi', guest_no: 2 },
  ];
  // Arriving 20 minutes late moves Andi's half hour to 10:20 until 10:50.
  const group = { ...aBooking('group', lines, { status: 'arrived' }), arrived_at: at('10:20') };
  const seated = (more = {}) =>
    seatedVisits({ ...aDay(), bookings: [{ ...group, ...more }] }, ms('10:25')).map((visit) => [
      visit.staffId,
      visit.sinceMs === ms('10:20'),
      visit.untilMs === ms('10:50'),
    ]);
  expect(seated()).toEqual([
    ['andi', true, true],
    ['budi', false, false],
  ]);
  // The first guest has paid and left.
  expect(seated({ paid_guests: [1] })).toEqual([['budi', false, false]]);
  // An arrival time alone seats nobody; the status has to say so too.
  expect(seated({ status: 'booked' })).toEqual([]);
  // Or has paid before, and is still being served.
  const busy = (clock: string, more: object = { paid_guests: [1] }) =>
    seatedVisits({ ...aDay(), bookings: [{ ...group, ...more }] }, ms(clock), { withPaid: true }).map(
      ({ staffId }) => staffId,
    );
  // Paid guests keep their person busy only until the time is up: at 10:55 Andi's half hour is
  // over and Budi still works.
  expect([busy('10:25'), busy('10:55')]).toEqual([['andi', 'budi'], ['budi']]);
  const helped = group.lines.slice(0, 1).map((line) => ({ ...line, assistant_staff_id: 'candra' }));
  // An assistant is taken for as long as the person they help.
  expect(busy('10:25', { lines: helped })).toEqual(['andi', 'candra']);
  const done = { status: 'done', paid_first: true };
  expect([busy('10:25', done), busy('11:55', done)]).toEqual([['andi', 'budi'], []]);
});

test('whose barber has gone home is served by somebody who is here, from an hour before on', () => {
  const day = aDay([rina]);
  const [andi, budi] = day.staff;
  // Without an entry for today, somebody counts as not here.
  const isIll = { ...day, staff: [{ ...andi!, working: {} }, budi!] };
  expect(absentToday(rina, day, ms('10:00'))).toEqual([]);
  // 08:59 is 61 minutes before the start, one too many.
  expect(absentToday(rina, isIll, ms('08:59'))).toEqual([]);
  const isFull = aBooking('joko', [{ from: '10:30', to: '11:30', staff_id: 'budi' }]);
  // Begun at 09:50, the service would last until 10:50 and overlap Budi's booking from 10:30 in
  // the second round. He is offered all the same: when the booked person is absent and nobody is
  // free, those who are here are named.
  for (const bookings of [[rina], [rina, isFull]]) {
    expect(absentToday(rina, { ...isIll, bookings }, ms('09:50'))).toMatchObject([
      { staffName: 'Andi', untilMs: null, free: [{ id: 'budi', name: 'Budi' }] },
    ]);
  }
});
