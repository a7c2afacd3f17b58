/*
 * Follows a start from the bookings of a unit to its price: guestsDue picks whom the unit expects,
 * draftFor fits the prepared draft to them and to the ways of playing still on offer, and startOf
 * settles what is sold, what it costs and whether prepaid hours or money pay for it. The cases are
 * tables in which each row changes a few fields of shared fixtures, all set around 15:00.
 */
import { aConfig, aPackage } from '@meradin/domain/rental/config.fixture';
import { clock } from '@meradin/domain/rental/session/record.fixture';
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { expect, test } from 'vitest';
import type { UnitBooking } from '../session/mergeBoard';
import type { StartDraft } from './startDraft';
import { draftFor, guestsDue, startOf } from './startOf';

const NOW = clock('15:00');
const MINUTE = 60;

/**
 * No customer_id and no down payment unless a case adds them, since draftFor and startOf decide by
 * just these two.
 */
const booked = (over: Partial<UnitBooking> = {}): UnitBooking => ({
  id: 'ratna',
  at: NOW,
  name: 'Ratna',
  seated: false,
  startAt: null,
  dp: 0,
  ...over,
});

const late = booked({ id: 'late', at: NOW - 20 * MINUTE, minutes: 60 });
const soon = booked({ id: 'soon', at: NOW + 30 * MINUTE });
const tonight = booked({ id: 'tonight', at: NOW + 240 * MINUTE });

// Whoever has arrived wins only while their booking is still in the list. In the last row it is
// gone, so the choice falls back to the guests who are 20 minutes late.
test.each([
  ['late guests before the next ones', [late, soon], undefined, 'late'],
  ['who comes within half an hour', [soon], undefined, 'soon'],
  ['nobody hours ahead', [tonight], undefined, undefined],
  ['who is here hours early, though others are late', [late, tonight], 'tonight', 'tonight'],
  ['the next ones where who had arrived has cancelled', [late], 'tonight', 'late'],
])('a unit expects %s', (_, bookings, arrivedId, whose) => {
  expect(guestsDue(bookings, NOW, arrivedId)?.id).toBe(whose);
});

/**
 * The cast leaves out most fields. paysMoney has to stay undefined, so that startOf decides by the
 * down payment unless a case sets it.
 */
const draft = { mode: 'open', packageId: null, minutes: 120, member: null } as StartDraft;
const rudi = { id: 'rudi', name: 'Rudi' };

// Expected guests overrule the member in the draft, even with nobody: in the last row Rudi gives
// way to null.
test.each<[string, Partial<StartDraft>, UnitBooking | null, Partial<StartDraft>]>([
  ['what was chosen', { member: rudi, mode: 'package' }, null, { member: rudi, mode: 'package' }],
  ['open time where tickets are sold no more', { mode: 'open_table', packageId: 'day' }, null, draft],
  ['a member who had booked', {}, booked({ customer_id: 'r' }), { member: { id: 'r', name: 'Ratna' } }],
  ['no member for who had booked without one', { member: rudi }, booked(), { member: null }],
])('a start keeps %s', (_, chosen, expected, kept) => {
  expect(draftFor({ ...draft, ...chosen }, expected, ['open', 'package'])).toMatchObject(kept);
});

/**
 * 600 minutes cover the 120 that are asked for, so a start paid from this lot comes to 0. Its
 * class has to be that of the unit.
 */
const hours = {
  lot_id: 'ten-hours',
  kelas_id: 'regular',
  minutes_left: 600,
  value_left: 200_000,
  window_days: null,
  window_start_min: 0,
  window_end_min: 0,
  reversed: false,
  expires_at: null,
} as PrepaidLot;
const config = aConfig({
  packages: [aPackage(), aPackage({ id: 'day', kind: 'ticket', name: 'Sepuasnya', price: 25_000 })],
});
const around = {
  config,
  tableId: 'T1',
  kelasId: 'regular',
  nowSec: NOW,
  prices: {},
  expected: null,
  lots: [],
  sessions: [],
  closing: null,
};

// Two hours cost 60.000, and closing after one halves that. A down payment of 60.000 covers the
// time, so the prepaid hours are kept; with 59.000 they pay for it. Only open time draws on them,
// never a package. Where the lots aren't loaded for booked guests, the price is still shown in
// money, but which hours pay stays undefined.
test.each<[string, Partial<StartDraft>, Partial<Parameters<typeof startOf>[1]>, unknown[]]>([
  // What they take, what it comes to, and how many of their prepaid hours may pay for it.
  ['two hours', {}, {}, [undefined, 60_000, 0]],
  ['two hours, an hour before closing time', {}, { closing: NOW + 60 * MINUTE }, [undefined, 30_000, 0]],
  ['without an end', { minutes: 0 }, {}, [undefined, undefined, 0]],
  ['a package', { mode: 'package' }, {}, ['two-hours', 50_000, 0]],
  ['a package that is gone', { mode: 'package', packageId: 'gone' }, {}, [undefined, undefined, 0]],
  ['tickets', { mode: 'open_table', players: 3 }, {}, ['day', 75_000, 0]],
  ['a member with hours', { member: rudi }, { lots: [hours] }, [undefined, 0, 1]],
  ['who keeps them', { member: rudi, paysMoney: true }, { lots: [hours] }, [undefined, 60_000, 0]],
  ['a package beside them', { member: rudi, mode: 'package' }, { lots: [hours] }, ['two-hours', 50_000, 0]],
  ['who has paid ahead', {}, { lots: [hours], expected: booked({ dp: 60_000 }) }, [undefined, 60_000, 0]],
  ['who has paid a part', {}, { lots: [hours], expected: booked({ dp: 59_000 }) }, [undefined, 0, 1]],
  ['whose hours nobody knows', {}, { lots: undefined, expected: booked() }, [undefined, 60_000, undefined]],
])('a start: %s', (_, chosen, change, [sold, total, lots]) => {
  const start = startOf({ ...draft, ...chosen }, { ...around, ...change });
  // A start without an estimate, such as open time of 0 minutes, shows up here as an undefined
  // total.
  expect([start.sold?.id, start.estimate?.total, start.kuota?.length]).toEqual([sold, total, lots]);
});
