/*
 * Follows typed digits until they are a moment in UTC: how they are read, which day suits them,
 * and whether the result can stand beside the other end and the present. The last table checks
 * which punch a question asks about. Typed times are at UTC+7, hence the 420.
 */
import type { ReviewItem } from '@meradin/wire/hr/hours';
import { expect, test } from 'vitest';
import { checkTime, datesFor, likelyDate, punchAsked, type TimeToSet, typedAt } from './typedTime';

// One or two digits are an hour; of three or four the last two are minutes, so "730" is 07.30 and
// 00:30 in UTC. "2460" and "24" fail because the hour may be 23 at most.
test.each([
  ['9', '02:00'],
  ['0930', '02:30'],
  ['730', '00:30'],
  ['2460', null],
  ['24', null],
  ['12345', null],
  ['', null],
])('"%s" in Jakarta is %s in Greenwich', (digits, time) => {
  expect(typedAt('2026-12-22', digits, 420)).toBe(time && `2026-12-22T${time}:00.000Z`);
});

const NOW = Date.parse('2026-12-24T09:00:00+07:00');
const leaving = (came: string): TimeToSet => ({
  kind: 'out',
  other: `${came}:00+07:00`,
  ownDate: '2026-12-22',
  offsetMin: 420,
});

// Out at "6" after coming at 22.00 would precede the clock-in on the 22nd, so the 23rd is taken.
// When neither day fits, a clock-out falls back to the first.
test.each([
  ['2026-12-22T22:00', '2300', '2026-12-22'],
  ['2026-12-22T22:00', '6', '2026-12-23'],
  ['2026-12-22T08:00', '17', '2026-12-22'],
  // Neither day can be right.
  ['2026-12-22T08:00', '7', '2026-12-22'],
])('who came at %s and left at "%s" left on %s', (came, digits, date) => {
  const set = leaving(came);
  expect(datesFor(set)).toEqual(['2026-12-22', '2026-12-23']);
  expect(likelyDate(set, digits)).toBe(date);
});

// Leaving at the very minute of coming counts as `before_in`, and 01.00 the next day, 17 hours
// later, is too long. An empty field gives no time but no problem either, so nothing is reported
// before somebody types.
test.each([
  ['2026-12-22', '7', { at: null, problem: 'before_in' }],
  ['2026-12-23', '1', { at: null, problem: 'too_long' }],
  ['2026-12-22', '8', { at: null, problem: 'before_in' }],
  ['2026-12-22', '99', { at: null, problem: 'no_time' }],
  ['2026-12-22', '', { at: null, problem: null }],
  ['2026-12-22', '17', { at: '2026-12-22T10:00:00.000Z', minutes: 540 }],
])('in at 08.00, out on %s at "%s": %o', (date, digits, result) => {
  expect(checkTime(leaving('2026-12-22T08:00'), date, digits, NOW)).toEqual(result);
});

test('a clock-in comes before the clock-out, and nothing lies ahead', () => {
  // For a clock-in the known end is the later one, so the days tried are the 21st and the 22nd,
  // and the latest that fits wins.
  const coming = { ...leaving('2026-12-22T17:00'), kind: 'in' } as const;
  expect(likelyDate(coming, '8')).toBe('2026-12-22');
  expect(checkTime(coming, '2026-12-22', '18', NOW)).toEqual({ at: null, problem: 'after_out' });
  // With no other end, the present is what rules it out: 10.00 is an hour after `NOW`.
  const alone = { kind: 'in', ownDate: '2026-12-24', offsetMin: 420 } as const;
  expect(checkTime(alone, '2026-12-24', '10', NOW)).toEqual({ at: null, problem: 'in_future' });
});

const asked: ReviewItem = {
  kind: 'report',
  id: 'asked',
  employee_id: 'rani',
  name: 'Rani',
  date: '2026-12-22',
  at: '2026-12-22T05:00:00Z',
  punch_kind: 'break_start',
  in: '2026-12-22T01:00:00Z',
  out: '2026-12-22T10:00:00Z',
  note: null,
  photo_url: null,
};
// `toEqual` ignores undefined fields but not extra ones, so a row without `other` also checks that
// none is given. A report gets neither the other end nor the work.
test.each([
  ['forgot_out', 'in', { kind: 'out', other: asked.in }],
  ['out_without_in', 'out', { kind: 'in', other: asked.out }],
  ['half_break', 'break_start', { kind: 'break_end', other: asked.at, work: expect.anything() }],
  ['report', 'out', { kind: 'out' }],
  ['time_gap_review', 'out', { kind: 'out', other: asked.in }],
  ['time_gap_review', 'break_end', { kind: 'break_end', work: expect.anything() }],
] as const)('%s of %s asks for the time of %o', (kind, punch, set) => {
  expect(punchAsked({ ...asked, kind }, punch)).toEqual(set);
});
