/*
 * Checks which membership, lot or single payment covers each place that payersOfPlaces is given.
 * The table boils every result down to a membership id, a lot id or the bare access word, joined
 * in the order of the places, so one string shows the whole outcome. The property test then draws
 * random days and holdings, and compares how often each source pays with what it had to give.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { payersOfPlaces } from './payersOfPlaces.ts';

const membership = {
  id: 'monthly',
  plan_item_id: 'monthly',
  plan: { duration_unit: 'months', duration_value: 1, class_access: 'all' },
  kind: 'purchase',
  starts_on: '2027-01-06',
  ends_on: '2027-02-05',
  freezes: [],
  cancelled: false,
  sold_at: '',
  cycle_start: '2027-01-06',
  visits_used: 0,
} as const;
/**
 * With a limit of 8 per cycle, `eight(7)` has one visit left: the first place takes it and the
 * second has to find another way. The used visits count only for the cycle that begins on
 * `cycle_start`.
 */
const eight = (visits_used: number) => ({
  ...membership,
  id: 'eight',
  visits_used,
  plan: { ...membership.plan, visits_per_cycle: 8 },
});
/**
 * The id is built from the number of sessions, so `lot(5)` appears as "lot5" in the expected
 * strings. Two lots of equal size need different ids, or they would share one count of what was
 * taken.
 */
const lot = (sessions: number, expiresAt: string | null = null) => ({
  id: `lot${sessions}`,
  outlet_id: 'here',
  rules: { use_scope: 'any_outlet' },
  expiresAt,
  contents: [{ itemId: 'yoga', sessions }],
});
const on = (...dates: string[]) =>
  dates.map((date) => ({ id: date, classItemId: 'yoga', outletId: 'here', date }));

test.each([
  [
    'a membership, until it ends',
    { memberships: [membership] },
    on('2027-02-05', '2027-02-06'),
    'monthly drop_in',
  ],
  ['the visits that are left', { memberships: [eight(7)] }, on('2027-01-10', '2027-01-11'), 'eight drop_in'],
  [
    'sessions, each once',
    { lots: [lot(2)] },
    on('2027-01-10', '2027-01-11', '2027-01-12'),
    'lot2 lot2 drop_in',
  ],
  [
    'what costs nothing more',
    { memberships: [eight(0), membership], lots: [lot(5)] },
    on('2027-01-10'),
    'monthly',
  ],
  ['what ends first', { lots: [lot(5), lot(3, '2027-01-31')] }, on('2027-01-10'), 'lot3'],
  [
    'what was named',
    { memberships: [membership], lots: [lot(5)] },
    on('2027-01-10').map((place) => ({ ...place, wanted: 'lot5' })),
    'lot5',
  ],
  [
    'a package where it is good, whichever place comes first',
    { lots: [{ ...lot(5), rules: { use_scope: 'selling_outlet' } }] },
    on('2027-01-10', '2027-01-11', '2027-01-12').map((place, at) => ({
      ...place,
      outletId: at === 1 ? 'here' : 'there',
    })),
    'drop_in lot5 drop_in',
  ],
])('places are paid by %s', (_, own, places, payers) => {
  const found = payersOfPlaces(places, { memberships: [], lots: [], ...own } as never);
  const said = [...found.values()].map((way) =>
    way.access === 'member' ? way.membershipId : way.access === 'paket' ? way.lotId : way.access,
  );
  expect(said.join(' ')).toBe(payers);
});

test('nothing pays for more places than it holds, and nobody pays who still has something', () => {
  // Days 6 to 30 lie inside the membership's dates and before the 31st, when the second lot
  // expires, so only the number of visits and sessions can run out.
  const days = fc.uniqueArray(fc.integer({ min: 6, max: 30 }), { maxLength: 20 });
  fc.assert(
    fc.property(days, fc.nat(8), fc.nat(8), fc.nat(6), (dates, used, sessions, other) => {
      const places = on(
        ...dates.sort((a, b) => a - b).map((day) => `2027-01-${String(day).padStart(2, '0')}`),
      );
      const held = { eight: 8 - used, [`lot${sessions}`]: sessions, old: other };
      // Its own id keeps it apart from the first lot when both are drawn with the same number of
      // sessions.
      const old = { ...lot(other, '2027-01-31'), id: 'old' };
      const own = { memberships: [eight(used)], lots: [lot(sessions), old] };
      const payers = [...payersOfPlaces(places, own as never).values()];
      // The quotes make the id match as a whole value. The same search finds "drop_in", which
      // stands in the access field instead of an id.
      const paidBy = (id: string) => payers.filter((way) => JSON.stringify(way).includes(`"${id}"`)).length;
      for (const [id, most] of Object.entries(held)) expect(paidBy(id)).toBeLessThanOrEqual(most);
      // With 3 visits, 2 sessions and 4 sessions held, 10 places leave exactly 1 to be paid alone;
      // 9 or fewer leave none.
      const all = Object.values(held).reduce((sum, one) => sum + one, 0);
      expect(paidBy('drop_in')).toBe(Math.max(0, places.length - all));
    }),
    { seed: 92 },
  );
});
