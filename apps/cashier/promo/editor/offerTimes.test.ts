/*
 * Checks the way from typed times to the fields that are sent and back, and which inputs count as
 * faults. Two outlets are cached before each test, because days become instants by the clock of
 * the offer's outlets: the same last day ends at another moment for each of them.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { beforeEach, expect, test } from 'vitest';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { ALWAYS, faultsOf, timesBody, timesOf } from './offerTimes';

/** A bar whose day ends at four in the morning, and a café two hours further east. */
beforeEach(() =>
  saveCachedOutlets([
    { id: 'b', utc_offset_min: 540 },
    { id: 'a', utc_offset_min: 420, day_end_cutoff_time: '04:00' },
  ] as Outlet[]),
);

const SORE = {
  days: [1, 2, 3, 4, 5],
  hours: { from: '1500', until: '1700' },
  firstDay: '2026-12-24',
  lastDay: '2026-12-31',
  uses: '2',
  usesEach: '',
  code: 'sore ',
  methods: ['qris'],
  outletIds: ['a'],
};

test('an offer holds for the whole of its last day, and is read as it was typed', () => {
  const sent = timesBody(SORE);
  // Outlet a is at UTC+7 and starts its day at 04:00, so 24 December begins at 21:00 UTC on the
  // 23rd. The last day ends one millisecond before 1 January begins there.
  expect(sent).toEqual({
    conditions: {
      day_of_week: [1, 2, 3, 4, 5],
      hour_window: { start: '15:00', end: '17:00' },
      payment_method: ['qris'],
      outlet_ids: ['a'],
    },
    valid_from: '2026-12-23T21:00:00.000Z',
    valid_to: '2026-12-31T20:59:59.999Z',
    usage_limit_total: 2,
    usage_limit_per_customer: null,
    requires_coupon_code: true,
    coupon_code: 'SORE',
  });
  // Only the code comes back different: it was trimmed and put in capitals on the way out.
  expect(timesOf(sent as Promotion)).toEqual({ ...SORE, code: 'SORE' });
});

// Outlet b is at UTC+9 and has no cutoff, so its 31 December ends at midnight, just before 15:00
// UTC.
test.each([
  [['b'], '2026-12-31T14:59:59.999Z'],
  // It ends where the day ends last, and nobody loses an evening.
  [[], '2026-12-31T20:59:59.999Z'],
])('an offer of the outlets %j ends by their clock, whichever till it is typed at', (outletIds, valid_to) => {
  const typed = { ...SORE, outletIds };
  const sent = timesBody(typed);
  expect(sent.valid_to).toBe(valid_to);
  expect(timesOf(sent as Promotion).lastDay).toBe(typed.lastDay);
});

test('what is asked for elsewhere stays, and nothing typed restricts nothing', () => {
  // The form has no field for member_only, so it can only come from the offer before.
  const before = { conditions: { member_only: true, day_of_week: [1] } } as unknown as Promotion;
  expect(timesBody(ALWAYS, before)).toMatchObject({
    conditions: { member_only: true },
    valid_from: null,
    valid_to: null,
    usage_limit_total: null,
    requires_coupon_code: false,
  });
});

test('the pad leaves out the zero of a morning hour', () => {
  // "800" is read as 08:00, and "10" as a full hour.
  const morning = { ...ALWAYS, hours: { from: '800', until: '10' } };
  expect(faultsOf(morning).size).toBe(0);
  expect(timesBody(morning).conditions).toEqual({ hour_window: { start: '08:00', end: '10:00' } });
});

test.each([
  [{ hours: { from: '1500', until: '' } }, ['hours']],
  [{ hours: { from: '1500', until: '1500' } }, ['hours']],
  // Over midnight.
  [{ hours: { from: '2200', until: '0100' } }, []],
  [{ firstDay: '2026-12-24', lastDay: '2026-12-23' }, ['lastDay']],
])('%j', (typed, faults) => {
  expect([...faultsOf({ ...ALWAYS, ...typed })]).toEqual(faults);
});
