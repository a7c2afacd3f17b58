/*
 * Checks how punches are matched to days, sessions and outlets, mostly on one shared person with a
 * night shift, a break, a voided punch and an unfinished session. Clock-ins and clock-outs are
 * matched by id, breaks by lying within the hours of a session.
 */
import type { HoursReport, PunchRecord, WorkSession } from '@meradin/wire/hr/hours';
import { expect, test } from 'vitest';
import { endsOfPunch, freeEnds, outletThen, punchesOfDay } from './dayPunches';

/**
 * The date is cut from the UTC time, so `left` is dated the 22nd although its session is of the
 * 21st. That difference shows that the session's date wins over the punch's own.
 */
const punch = (
  id: string,
  kind: PunchRecord['kind'],
  at: string,
  more: Partial<PunchRecord> = {},
): PunchRecord => ({
  id,
  kind,
  at,
  date: at.slice(0, 10),
  outlet_id: 'tebet',
  queued: false,
  by: 'face',
  photo_url: null,
  corrected_by: null,
  reason: null,
  is_void: false,
  ...more,
});
const work = (date: string, came: PunchRecord | null, left: PunchRecord | null): WorkSession => ({
  date,
  outlet_id: 'tebet',
  in: came?.at ?? null,
  out: left?.at ?? null,
  in_punch_id: came?.id ?? null,
  out_punch_id: left?.id ?? null,
  worked_minutes: 0,
  break_minutes: 0,
  half_breaks: [],
  flags: [],
  open_flags: [],
  corrected_by: null,
  reason: null,
});

const came = punch('came', 'in', '2026-12-21T22:00:00Z');
const left = punch('left', 'out', '2026-12-22T05:00:00Z');
const pause = punch('pause', 'break_start', '2026-12-22T01:00:00Z');
/**
 * No session names this id, so its day comes from its own date.
 */
const twice = punch('twice', 'in', '2026-12-21T22:01:00Z', { is_void: true });
const alone = punch('alone', 'in', '2026-12-22T22:00:00Z');
const joko: HoursReport['employees'][number] = {
  id: 'joko',
  name: 'Joko',
  punches: [came, twice, pause, left, alone],
  sessions: [{ ...work('2026-12-21', came, left), half_breaks: [pause] }, work('2026-12-22', alone, null)],
};

test('a night belongs to the day on which it began, with what was taken away apart', () => {
  expect(punchesOfDay(joko, '2026-12-21')).toEqual({ valid: [came, pause, left], voided: [twice] });
  expect(punchesOfDay(joko, '2026-12-22')).toEqual({ valid: [alone], voided: [] });
});

test('a time is held against the other end of the same work, and what is missing is offered first', () => {
  // The other end of a clock-out is the clock-in of the same session.
  expect(endsOfPunch(joko, left)).toEqual([{ kind: 'out', other: came.at, otherId: 'came' }]);
  // The 22nd has a clock-in without a clock-out, so the clock-out leads, and a new clock-in
  // without a counterpart follows.
  expect(freeEnds(joko, '2026-12-22', false).map(({ kind, otherId }) => [kind, otherId])).toEqual([
    ['out', 'alone'],
    ['in', null],
  ]);
  // The work is complete but its break was only begun, so the end of the break moves to the front.
  // The other two have no counterpart and keep the order in which they were added.
  expect(freeEnds(joko, '2026-12-21', true).map(({ kind, otherId }) => [kind, otherId])).toEqual([
    ['break_end', 'pause'],
    ['in', null],
    ['break_start', null],
  ]);
  // Without work on that day no break is offered, even where breaks are used.
  expect(freeEnds(joko, '2026-12-20', true)).toEqual([{ kind: 'in', other: null, otherId: null }]);
});

test('what is written down on a day at two outlets belongs to the one where they were', () => {
  const morning = work(
    '2026-12-21',
    punch('a', 'in', '2026-12-21T03:00:00Z'),
    punch('b', 'out', '2026-12-21T07:00:00Z'),
  );
  const evening = {
    ...work('2026-12-21', null, punch('c', 'out', '2026-12-21T18:30:00Z')),
    outlet_id: 'dago',
  };
  const person = { ...joko, sessions: [morning, evening] };
  // The evening has an end but no beginning, so its clock-in comes first and carries the id `c`.
  // That id leads to `dago`, although 11:00 lies in neither session.
  const [missing] = freeEnds(person, '2026-12-21', false);
  expect([missing.kind, outletThen(person, missing, '2026-12-21T11:00:00Z')]).toEqual(['in', 'dago']);
  // Without the id the time alone decides: 05:00 lies within 03:00 to 07:00, while 09:00 lies in
  // no session with a known beginning.
  const free = { ...missing, otherId: null };
  expect(outletThen(person, free, '2026-12-21T05:00:00Z')).toBe('tebet');
  expect(outletThen(person, free, '2026-12-21T09:00:00Z')).toBeUndefined();
});
