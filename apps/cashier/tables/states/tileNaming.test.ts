/*
 * Checks whom a table names for a bill and for each state of a booking, which tables have seated
 * guests without a bill, and how a booking's time reads.
 */
import type { TableBooking } from '@meradin/domain/booking/holds';
import { expect, test } from 'vitest';
import type { ActiveTab } from '../../api/bills/tabsView';
import { bookingTimeLabel } from './bookingTimeLabel';
import { seatedTableIds, tileNaming } from './tileNaming';

const booking = (state: TableBooking['state']) => ({ state, seated: state === 'seated' }) as TableBooking;
/**
 * The blank name is trimmed to nothing and becomes null, which leaves the order number to name the
 * guests.
 */
const bill = { customer_name: ' ', order_number: '0012' } as ActiveTab;

test.each([
  ['guests with a bill', bill, 'held', { tag: { name: null, orderNumber: '0012' }, held: null }],
  ['who is expected', null, 'held', { held: { state: 'held' }, seated: null }],
  ['who has arrived', null, 'seated', { held: { state: 'seated' }, seated: { state: 'seated' } }],
  ['who comes later', null, 'upcoming', { upcoming: { state: 'upcoming' }, held: null }],
] as const)('a table names %s', (_, tab, state, naming) => {
  // Compares just the fields that a row lists; the others of the naming are not checked.
  expect(tileNaming(tab, booking(state))).toMatchObject(naming);
});

test('guests who booked and have ordered are no longer waiting to', () => {
  // Both tables have guests who arrived. Table b also has a bill, which `tileNaming` puts first
  // with `seated` null, so a alone is left.
  const seated = ['a', 'b'].map((id) => [id, booking('seated')] as const);
  expect([...seatedTableIds(seated, new Map([['b', bill]]))]).toEqual(['a']);
});

test.each([
  ['2026-05-02T12:30:00.000Z', '19.30'],
  ['2026-05-02T18:05:00.000Z', 'Min, 3 Mei 01.05'],
])('on the evening of 2 May in Jakarta %s is %s', (at, label) => {
  // With an offset of 420 minutes, now is 23:59 on 2 May. The second booking is 66 minutes later,
  // at 01:05 on 3 May, and so gets its day.
  expect(bookingTimeLabel(at, Date.parse('2026-05-02T16:59:00.000Z'), 'id-ID', 420)).toBe(label);
});
