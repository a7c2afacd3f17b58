import type { Reservation } from '@meradin/wire/booking/reservations';
import type { WaitlistEntry } from '@meradin/wire/booking/waitlist';
import { expect, test } from 'vitest';
import type { BoardTable } from '../tables/board/useTablesBoard';
import { type SeatCandidate, seatPickPlan } from './seatPlan';

const now = Date.parse('2026-07-15T12:00:00Z');
const zaki = {
  ...{ id: 'zaki', table_id: 'L108', seated_table_id: 'L109', status: 'seated' },
  reserved_for: '2026-07-15T11:45:00.000Z',
} as Reservation;
const yoga: SeatCandidate = { kind: 'waitlist', entry: { id: 'yoga' } as WaitlistEntry };
const own: SeatCandidate = { kind: 'reservation', reservation: zaki };

const expected: SeatCandidate = {
  kind: 'reservation',
  reservation: { ...zaki, status: 'booked', contact_name: 'Zaki' },
};

test.each([
  ['others sit there without an order', yoga, 'L109', 'kosong', { kind: 'ask', why: 'seated', holder: zaki }],
  ['they sit there themselves', own, 'L109', 'kosong', { kind: 'go' }],
  ['others had booked it and sit elsewhere', yoga, 'L108', 'kosong', { kind: 'go' }],
  [
    'somebody may have begun their order',
    expected,
    'L109',
    'terisi',
    { kind: 'ask', why: 'bill', holder: null },
  ],
  ['nobody has cleaned it', yoga, 'L1', 'dirty', { kind: 'ask', why: 'dirty', holder: null }],
] as const)('at a table where %s', (_, guest, id, status, plan) => {
  const place = {
    table: { id },
    status,
    bills: status === 'terisi' ? [{ customer_name: 'zaki' }] : [],
  } as unknown as BoardTable;
  const about = { reservations: [zaki], now };
  expect(seatPickPlan(guest, place, about)).toEqual(plan);
  expect(seatPickPlan(guest, place, { ...about, confirmed: true })).toEqual({ kind: 'go' });
});
