/*
 * Checks who may take a place in a class and by what means, which booked place an arrival belongs
 * to, and when cancelling counts as late. The cases vary one visitor without memberships or
 * packages, who may still have a trial.
 */
import { expect, test } from 'vitest';
import { kelasAttendMatch, kelasCancelOutcome, kelasProposeAccess } from './classRules.ts';

const visitor = {
  classItemId: 'yoga',
  date: '2027-01-07',
  trialAllowed: true,
  trialUsed: false,
  memberships: [],
  lots: [],
};
const member = { id: 'm', status: 'active', classAccess: 'all', classItemIds: [] } as const;
const lot = (id: string, expiresAt: string | null, sessions = 1) => ({
  id,
  expiresAt,
  contents: [{ itemId: 'yoga', sessions }],
});

// Among the packages, "empty" has no sessions left and "old" ended the day before. "soon" is still
// good on its last day and goes before "later", which never expires.
test.each([
  ['a newcomer', {}, 'trial drop_in'],
  ['who has tried it', { trialUsed: true }, 'drop_in'],
  ['a member', { memberships: [member], trialUsed: true }, 'member drop_in'],
  ['a member on leave', { memberships: [{ ...member, status: 'frozen' as const }] }, 'trial drop_in'],
  [
    'a member of other classes',
    { memberships: [{ ...member, classAccess: 'listed' as const, classItemIds: ['zumba'] }] },
    'trial drop_in',
  ],
  [
    'who has packages',
    {
      lots: [lot('later', null), lot('empty', null, 0), lot('old', '2027-01-06'), lot('soon', '2027-01-07')],
    },
    'soon later trial drop_in',
  ],
])('%s takes a place by %s', (_, about, ways) => {
  const found = kelasProposeAccess({ ...visitor, ...about });
  expect(found.map((way) => ('lotId' in way ? way.lotId : way.access)).join(' ')).toBe(ways);
});

const place = (startsAt: string, status = 'booked') => ({
  enrolmentId: startsAt,
  status,
  startsAt: `2027-01-07T${startsAt}:00Z`,
  endsAt: new Date(Date.parse(`2027-01-07T${startsAt}:00Z`) + 3_600_000).toISOString(),
});
// The window opens exactly 30 minutes ahead. At 07:40 both classes fit, but 08:00 is 20 minutes
// away and 07:00 is 40. The cancelled place never matches.
test.each([
  ['06:29', null],
  ['06:30', '07:00'],
  ['07:40', '08:00'],
  ['09:01', null],
])('who comes at %s comes for the class at %s', (time, startsAt) => {
  const places = [place('07:00'), place('08:00'), place('06:45', 'cancelled')];
  expect(kelasAttendMatch(`2027-01-07T${time}:00Z`, places, 30)?.enrolmentId ?? null).toBe(startsAt);
});

// Exactly 120 minutes ahead is still in time; 119 is late.
test.each([
  ['05:00', 'cancelled'],
  ['05:01', 'late_cancelled'],
])('two hours before 07:00 are enough: at %s a place is %s', (time, outcome) => {
  expect(kelasCancelOutcome(`2027-01-07T${time}:00Z`, '2027-01-07T07:00:00Z', 120)).toBe(outcome);
});
