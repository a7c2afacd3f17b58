/*
 * Pins the rules for a membership's days, renewals, visits and judgement at the door, mostly on
 * the days where an answer flips. The tables spread each row over a shared base object, so a
 * changed base date shifts what many rows expect. Days are compared as ISO texts; only check-ins
 * have a time.
 */
import { expect, test } from 'vitest';
import { judgeAtDoor } from './judgeAtDoor.ts';
import { memberRenewal } from './memberRenewal.ts';
import { memberStatus } from './memberStatus.ts';
import { countVisits, visitCycleStart } from './memberVisits.ts';
import { paidUntil } from './paidUntil.ts';
import { pickDoorMembership } from './pickDoorMembership.ts';

const january = { startsOn: '2027-01-06', endsOn: '2027-02-05', freezes: [], cancelled: false };

// With 7 days of warning and 7 of grace, 2027-01-29 is the first day that warns, as a week later
// is the last day, and 2027-02-12 is the last day of grace.
test.each([
  ['2027-01-05', {}, 'upcoming', false],
  ['2027-01-06', {}, 'active', false],
  ['2027-01-29', {}, 'active', true],
  ['2027-02-05', {}, 'active', true],
  ['2027-02-12', {}, 'grace', false],
  ['2027-02-13', {}, 'expired', false],
  ['2027-01-20', { freezes: [{ from: '2027-01-20', until: '2027-01-22' }] }, 'frozen', false],
  ['2027-01-23', { freezes: [{ from: '2027-01-20', until: '2027-01-22' }] }, 'active', false],
  ['2027-01-20', { cancelled: true }, 'cancelled', false],
])('on %s a membership %j is %s', (day, about, status, expiring) => {
  // The frozen row also returns frozenUntil, which toMatchObject lets pass and toEqual would not.
  expect(memberStatus({ ...january, ...about }, day, 7, 7)).toMatchObject({ status, expiring });
});

const month = { renewFrom: 'end', graceDays: 7, unit: 'months', value: 1, periods: 1 } as const;
// Seven days after 2027-01-05 is 2027-01-12: a sale on that day still goes on from 2027-01-06, one
// a day later starts afresh on its own date. January 31 has no counterpart in February, so that
// month runs to the 28th.
test.each([
  ['the first', { currentEnd: null }, '2027-01-31', '2027-02-28', false],
  [
    'within its grace',
    { currentEnd: '2027-01-05', saleDate: '2027-01-07' },
    '2027-01-06',
    '2027-02-05',
    true,
  ],
  ['on its last day', { currentEnd: '2027-01-05', saleDate: '2027-01-12' }, '2027-01-06', '2027-02-05', true],
  ['too late', { currentEnd: '2027-01-05', saleDate: '2027-01-13' }, '2027-01-13', '2027-02-12', false],
  ['early', { currentEnd: '2027-03-01', saleDate: '2027-02-20' }, '2027-03-02', '2027-04-01', true],
  ['for two', { currentEnd: null, saleDate: '2027-01-01', periods: 2 }, '2027-01-01', '2027-02-28', false],
  [
    'from today on',
    { currentEnd: '2027-01-05', saleDate: '2027-01-07', renewFrom: 'today' },
    '2027-01-07',
    '2027-02-06',
    true,
  ],
  ['in days', { currentEnd: null, saleDate: '2027-01-07', unit: 'days' }, '2027-01-07', '2027-01-07', false],
] as const)('buys a month: %s', (_, about, start, end, renew) => {
  expect(memberRenewal({ ...month, saleDate: '2027-01-31', ...about })).toEqual({ start, end, renew });
});

const months = (duration_value: number) => ({ duration_unit: 'months', duration_value }) as const;
/**
 * No periods are given, so they count as one, and the three months of the plan bring three rounds
 * of visits.
 */
const quarter = {
  plan: months(3),
  kind: 'purchase',
  freezes: [],
  starts_on: '2027-01-06',
  ends_on: '2027-04-05',
};
/**
 * Both ends of the leave are frozen, which makes ten days and moves the end from 2027-04-05 to
 * 2027-04-15.
 */
const leave = { freezes: [{ from: '2027-01-20', until: '2027-01-29' }], ends_on: '2027-04-15' };
// The leave also moves the second round by ten days, from 2027-02-06 to 2027-02-16. Days on top of
// a single paid month open no new round, and thirty days count as one month, even past the end of
// February.
test.each([
  ['on the first day', {}, '2027-01-06', '2027-01-06'],
  ['on the last of a month', {}, '2027-02-05', '2027-01-06'],
  ['in the next month', {}, '2027-02-06', '2027-02-06'],
  ['after a short month', { starts_on: '2027-01-31' }, '2027-03-01', '2027-03-01'],
  ['after a leave', leave, '2027-02-15', '2027-01-06'],
  ['a month and a leave later', leave, '2027-02-16', '2027-02-16'],
  ['of one month with days on top', { plan: months(1), ends_on: '2027-02-20' }, '2027-02-19', '2027-01-06'],
  ['of two such months', { plan: months(1), periods: 2 }, '2027-02-19', '2027-02-06'],
  [
    'of thirty days from the first of February',
    { plan: { duration_unit: 'days', duration_value: 30 } as const, starts_on: '2027-02-01' },
    '2027-03-01',
    '2027-02-01',
  ],
])('visits %s', (_, about, day, since) => {
  // The spread widens kind to string, hence the cast.
  expect(visitCycleStart({ ...quarter, ...about } as typeof quarter & { kind: 'purchase' }, day)).toBe(since);
});

test('whoever passes again within some minutes has come once', () => {
  const at = (time: string) => `2027-01-06T${time}:00.000Z`;
  // 06:20 falls into the window of 06:00 and doesn't extend it. So 06:45 is measured from 06:00
  // and counts, though it is only 25 minutes after the passage before.
  expect(countVisits([at('06:00'), at('06:20'), at('06:45'), at('18:00')], 30)).toBe(3);
});

const choice = { ...january, createdAt: '', frozen: false };
test.each([
  ['what runs', { endsOn: '2027-04-01' }, { id: 'b', startsOn: '2027-03-01' }, 'a'],
  ['what costs no visit', { limited: true, endsOn: '2027-04-01' }, { id: 'b' }, 'b'],
  ['what has visits left', { usedUp: true }, { id: 'b', endsOn: '2027-01-25' }, 'b'],
  ['what begins next', { startsOn: '2027-03-01' }, { id: 'b', startsOn: '2027-02-01' }, 'b'],
  ['what ended last', { endsOn: '2027-01-07' }, { id: 'b', endsOn: '2027-01-08' }, 'b'],
  ['what stands', { cancelled: true }, { id: 'b', endsOn: '2027-01-08' }, 'b'],
])('at the door counts %s', (_, one, other, id) => {
  // The first stands ahead in the list but wins only one row, so the order of the list can't be
  // what decides.
  const memberships = [
    { ...choice, id: 'a', ...one },
    { ...choice, ...other },
  ];
  expect(pickDoorMembership(memberships, '2027-01-20')?.id).toBe(id);
});

/**
 * Now is midnight, so a check-in at 23:31 the evening before is 29 minutes old and one at 23:30 is
 * exactly 30.
 */
const moment = {
  day: '2027-01-20',
  now: Date.parse('2027-01-20T00:00:00Z'),
  lastCheckinAt: null,
  duplicateWindowMin: 30,
  expiringDays: 7,
};
const membership = { ...january, id: 'a', createdAt: '', visitsUsed: 0, visitsPerCycle: 0 };
test.each([
  ['ok', {}, {}],
  ['ok', { visitsUsed: 7, visitsPerCycle: 8 }, {}],
  ['over_limit', { visitsUsed: 8, visitsPerCycle: 8 }, {}],
  ['expired', {}, { day: '2027-02-06' }],
  ['not_started', {}, { day: '2027-01-05' }],
  ['frozen', { freezes: [{ from: '2027-01-20', until: '2027-01-20' }] }, {}],
  ['duplicate', {}, { lastCheckinAt: '2027-01-19T23:31:00Z' }],
  ['ok', {}, { lastCheckinAt: '2027-01-19T23:30:00Z' }],
])('somebody is judged %s with %j at %j', (judged, about, when) => {
  expect(judgeAtDoor([{ ...membership, ...about }], { ...moment, ...when }).judged).toBe(judged);
});
test('whoever has renewed early is not asked to renew again', () => {
  const next = { ...membership, id: 'b', startsOn: '2027-02-06', endsOn: '2027-03-05' };
  // Leaves 2027-02-06 uncovered; that one day is enough for the guest to be asked to renew.
  const later = { ...next, startsOn: '2027-02-07' };
  const on = { ...moment, day: '2027-02-05' };
  const isAsked = (...all: (typeof next)[]) => judgeAtDoor(all, on).expiring;
  expect([isAsked(membership), isAsked(membership, next), isAsked(membership, later)]).toEqual([
    ...[true, false, true],
  ]);
  expect(paidUntil(membership, [membership, next])).toBe('2027-03-05');
});

test('whoever has no membership is told so', () => {
  // The whole verdict is compared: even with nothing to pick, membership is null and not
  // undefined.
  expect(judgeAtDoor([], moment)).toEqual({ judged: 'no_membership', membership: null, expiring: false });
});
