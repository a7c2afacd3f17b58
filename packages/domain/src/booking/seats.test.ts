import { expect, test } from 'vitest';
import { reservationHold, tableBookingsFrom, walkInStopFor } from './holds.ts';
import {
  orderIsGuests,
  type SeatedReservation,
  seatsAfterArrival,
  seatsAfterOrderMove,
  seatsAfterStartUndone,
  seatsAfterTablePaid,
  takesAhead,
} from './seats.ts';

const at = (time: string) => Date.parse(`2026-07-15T${time}:00+07:00`);
const aReservation = (over: Partial<SeatedReservation> = {}): SeatedReservation => ({
  id: 'r',
  status: 'booked',
  table_id: 'six',
  seated_table_id: null,
  reserved_for: new Date(at('19:00')).toISOString(),
  contact_name: 'Bu Rina',
  party_size: 4,
  customer_id: null,
  ...over,
});

test.each([
  ['the day before', '2026-07-14', '19:00', null],
  ['in the afternoon', '2026-07-15', '16:30', { state: 'upcoming', stops: false }],
  ['a quarter before', '2026-07-15', '18:45', { state: 'held', stops: true }],
  ['an hour late', '2026-07-15', '20:00', { state: 'held', stops: true }],
  ['never came', '2026-07-15', '21:01', null],
])('a table is kept for its guests: %s', (_when, day, time, hold) => {
  const now = Date.parse(`${day}T${time}:00+07:00`);
  const found = reservationHold(aReservation(), now);
  if (hold) expect(found).toMatchObject(hold);
  else expect(found).toBeNull();
});

test('guests who came hours before their time sit at their table as long as others do', () => {
  const early = aReservation({ status: 'seated', seated_at: new Date(at('12:00')).toISOString() });
  const stateAt = (time: string) => reservationHold(early, at(time))?.state;
  expect([stateAt('12:30'), stateAt('15:00'), stateAt('18:00')]).toEqual(['seated', undefined, 'seated']);
});

test('names who sits at a table before who comes next, and stops others for neither of them', () => {
  const seated = aReservation({ id: 'now', status: 'seated', contact_name: 'Pak Joko' });
  const next = aReservation({ id: 'next', reserved_for: new Date(at('19:30')).toISOString() });
  const now = at('19:10');
  expect(tableBookingsFrom([next, seated], now).get('six')).toMatchObject({ name: 'Pak Joko', seated: true });
  expect(walkInStopFor('six', [next, seated], now)).toBeNull();
  expect(walkInStopFor('six', [next], now)).toMatchObject({ reservationId: 'next' });
});

test.each([
  ['booked', undefined, 'two'],
  ['seated', 'six', 'two'],
  ['seated', 'nine', null],
  ['seated', undefined, null],
])(
  'guests who are %s sit at the table that a till has told, coming from %s: %s',
  (status, fromTableId, seat) => {
    const [row] = seatsAfterArrival([aReservation({ status })], {
      reservationId: 'r',
      tableId: 'two',
      fromTableId,
    });
    expect(row?.seated_table_id).toBe(seat);
  },
);

test('guests who had reserved go where their bill goes, and are done when it is paid', () => {
  const list = [
    aReservation({ status: 'seated' }),
    aReservation({ id: 'hourly', status: 'seated', arrived_session_id: 's' }),
  ];
  const moved = seatsAfterOrderMove(list, 'six', 'two');
  expect(moved.map(({ seated_table_id }) => seated_table_id)).toEqual(['two', null]);
  expect(seatsAfterOrderMove(list, 'six', 'six')).toBe(list);
  expect(seatsAfterTablePaid(moved, 'two').map(({ status }) => status)).toEqual(['completed', 'seated']);
  expect(seatsAfterTablePaid(moved, 'two', () => false)).toBe(moved);
  expect(seatsAfterStartUndone(list, 's')[1]).toMatchObject({ status: 'booked', arrived_session_id: null });
});

test.each([
  [{}, true],
  [{ customer_name: ' bu rina ' }, true],
  [{ customer_name: 'Tono' }, false],
  [{ customer_id: 'c' }, false],
])('the bill %o is theirs: %s', (bill, expected) => {
  expect(orderIsGuests(bill, aReservation())).toBe(expected);
});

test.each([
  ['they have just sat down', '19:05', {}, true],
  ['the table has long been free again', '21:30', {}, false],
  ['the bill has their name', '21:30', { customer_name: 'Bu Rina' }, true],
  ['it has that of others', '19:05', { customer_name: 'Tono' }, false],
])('a new bill takes what guests have paid ahead: %s', (_, time, bill, expected) => {
  const seated = aReservation({ status: 'seated', seated_at: new Date(at('19:00')).toISOString() });
  expect(takesAhead(bill, seated, at(time))).toBe(expected);
});
