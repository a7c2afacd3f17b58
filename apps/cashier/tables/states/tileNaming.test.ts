import { expect, test } from 'vitest';
import type { ActiveTab } from '../../api/bills/tabsView';
import { bookingTimeLabel } from './bookingTimeLabel';
import { seatedTableIds, type TableBooking, tileNaming } from './tileNaming';

const booking = (state: TableBooking['state']) => ({ state, seated: state === 'seated' }) as TableBooking;
const bill = { customer_name: ' ', order_number: '0012' } as ActiveTab;

test.each([
  ['guests with a bill', bill, 'held', { tag: { name: null, orderNumber: '0012' }, held: null }],
  ['who is expected', null, 'held', { held: { state: 'held' }, seated: null }],
  ['who has arrived', null, 'seated', { held: { state: 'seated' }, seated: { state: 'seated' } }],
  ['who comes later', null, 'upcoming', { upcoming: { state: 'upcoming' }, held: null }],
] as const)('a table names %s', (_, tab, state, naming) => {
  expect(tileNaming(tab, booking(state))).toMatchObject(naming);
});

test('guests who booked and have ordered are no longer waiting to', () => {
  const seated = ['a', 'b'].map((id) => [id, booking('seated')] as const);
  expect([...seatedTableIds(seated, new Map([['b', bill]]))]).toEqual(['a']);
});

test.each([
  [new Date(2026, 4, 2, 19, 30), '19.30'],
  [new Date(2026, 4, 3, 1, 5), 'Min, 3 Mei 01.05'],
])('on Saturday %s is %s', (at, label) => {
  expect(bookingTimeLabel(at.toISOString(), new Date(2026, 4, 2, 23, 59).getTime(), 'id-ID')).toBe(label);
});
