/*
 * Checks how attention rows are folded into matters: a mutual clash appears once, and absent staff
 * are grouped by person and day.
 */
import type { BookingAttentionRow } from '@meradin/wire/booking/bookings';
import { expect, test } from 'vitest';
import { attentionItems } from './attentionItems';

/**
 * The contact name repeats the booking id, and the last spread lets a test override any default.
 */
const row = (
  kind: string,
  booking_id: string,
  more: Partial<BookingAttentionRow> = {},
): BookingAttentionRow => ({
  kind,
  booking_id,
  contact_name: booking_id,
  staff_names: ['Budi'],
  amount: 0,
  starts_at: '2026-10-28T03:00:00.000Z',
  conflict_with: [],
  actions: [],
  action_at: null,
  undo_until: null,
  previous_starts_at: null,
  credit_expires_at: null,
  ...more,
});
const peer = (booking_id: string) => ({
  conflict_with: [{ booking_id, contact_name: booking_id, starts_at: '2026-10-28T03:00:00.000Z' }],
});

test('a clash is one matter, and so are all customers of one colleague who is ill', () => {
  // With an offset of 420 minutes this is 01:00 on the 29th, while the default start is 10:00 on
  // the 28th.
  const late = { starts_at: '2026-10-28T18:00:00.000Z' };
  const rows = [
    row('conflicted', 'rina', peer('sari')),
    row('conflicted', 'sari', peer('rina')),
    row('staff_off', 'a', { staff_id: 'budi h' }),
    row('staff_off', 'b', { staff_id: 'budi s' }),
    row('staff_off', 'c', { staff_id: 'budi h' }),
    // After midnight at the outlet.
    row('staff_off', 'd', { staff_id: 'budi h', ...late }),
  ];
  const items = attentionItems(rows, [], { utc_offset_min: 420 });
  // Sari's row is dropped because Rina's came first; c joins a although b stands between them.
  expect(
    items.map((item) => (item.source === 'staffOff' ? item.rows.map((each) => each.booking_id) : item.key)),
  ).toEqual(['conflicted-rina', ['a', 'c'], ['b'], ['d']]);
});
