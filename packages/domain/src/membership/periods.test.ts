/*
 * Checks the dates that layPeriods gives to months already bought and those that datesOfSale gives
 * to a new sale. The cases share gym months that follow one another without a gap, so an expected
 * date shows what pushed what. Each test passes in its own day, so the clock plays no part.
 */
import { expect, test } from 'vitest';
import { type BoughtPeriod, datesOfSale, layPeriods } from './periods.ts';

const plan = { duration_unit: 'months', duration_value: 1, renew_grace_days: 7 } as const;
const january: BoughtPeriod = {
  id: 'january',
  plan_item_id: 'gym',
  plan,
  kind: 'purchase',
  starts_on: '2027-01-06',
  ends_on: '2027-02-05',
  freezes: [],
  cancelled: false,
  sold_at: '2027-01-06T02:00:00Z',
};
const february = { ...january, id: 'february', starts_on: '2027-02-06', ends_on: '2027-03-05' };
const march = { ...january, id: 'march', starts_on: '2027-03-06', ends_on: '2027-04-05' };
/**
 * Same days as february under another plan item. As neither plan names the other in renews_from,
 * the two may overlap.
 */
const yoga = { ...february, id: 'yoga', plan_item_id: 'yoga' };

test.each<[string, BoughtPeriod[], boolean, string[]]>([
  ['nothing where all lie right', [january, february, march], true, []],
  [
    'what follows a leave',
    [{ ...january, ends_on: '2027-02-12' }, february, march],
    false,
    ['february 2027-02-13 2027-03-12', 'march 2027-03-13 2027-04-12'],
  ],
  [
    'up what follows a month that was paid back',
    [january, { ...february, cancelled: true }, march],
    true,
    ['march 2027-02-06 2027-03-05'],
  ],
  [
    'the second of two that were sold for the same days, with the days that were given on top',
    [january, february, { ...february, id: 'other', ends_on: '2027-03-07', sold_at: '2027-01-07T02:00:00Z' }],
    false,
    ['other 2027-03-06 2027-04-07'],
  ],
  ['nothing of another kind', [january, february, yoga], false, []],
])('%s moves', (_, periods, movesUp, moved) => {
  // On 10 January january has begun and stays put, while later months wait and can move. In the
  // case with days on top, `other` ends two days past its paid end of 5 March; laid from 6 March
  // it is paid to 5 April, and the two days make that 7 April.
  const laid = layPeriods(periods, { today: '2027-01-10', movesUp });
  expect(laid.map(({ id, starts_on, ends_on }) => `${id} ${starts_on} ${ends_on}`)).toEqual(moved);
});

const sale = { plan_item_id: 'gym', plan, saleDate: '2027-01-20', periods: 1 };
test.each([
  ['after what they have', [january, february], {}, '2027-03-06'],
  ['today, where they want it so', [january, february], { begins: 'today' as const }, '2027-01-20'],
  ['today, where no visits are left', [{ ...january, isUsedUp: true }], {}, '2027-01-20'],
  [
    'later all the same, where they want it so',
    [{ ...january, isUsedUp: true }],
    { begins: 'after' as const },
    '2027-02-06',
  ],
  ['today, after something else', [{ ...january, plan_item_id: 'yoga' }], {}, '2027-01-20'],
])('a month begins %s', (_, owned, about, starts_on) => {
  expect(datesOfSale(owned, { ...sale, ...about }).starts_on).toBe(starts_on);
});

test.each([
  ['all days that are left', {}, 17],
  ['as many as it covers', { plan: { duration_unit: 'days', duration_value: 10 } as const }, 10],
  ['none after them', { begins: 'after' as const }, 0],
])('what begins today lets lapse %s', (_, about, lapsing) => {
  // Both ends count, so 20 January to 5 February is 17 days. A ten-day plan ends on 29 January,
  // which stops the count at 10. february isn't running yet and adds nothing.
  expect(datesOfSale([january, february], { ...sale, begins: 'today', ...about }).lapsing).toBe(lapsing);
});
