/*
 * Turns the server's attention rows and the refused booking writes of this device into one list of
 * matters to decide. Rows for absent staff are merged by person and day, a clash already told by
 * its other bookings is skipped, and the rest pass through singly. Server matters keep the order
 * in which they first appear, and refused writes follow them. The source field tells later code
 * which shape it has.
 */
import { type OpenDays, openDayAt } from '@meradin/domain/schedule/openDay';
import type { BookingAttentionRow } from '@meradin/wire/booking/bookings';
import type { PendingBookingWrite } from '../../api/booking/bookingOverlay';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import type { UnsureSettle } from '../visit/unsureSettle';

/** What somebody has to decide. */
export type AttentionItem =
  | { source: 'server'; key: string; row: BookingAttentionRow }
  | {
      source: 'staffOff';
      key: string;
      staffId: string;
      staffName: string;
      date: string;
      rows: readonly BookingAttentionRow[];
    }
  | { source: 'refused'; key: string; entry: OutboxEntry; name: string }
  /** Their money may have gone back: nobody has heard it yet. */
  | { source: 'unsure'; key: string; settle: UnsureSettle };

export const asUnsure = (settle: UnsureSettle): AttentionItem => ({
  source: 'unsure',
  key: `unsure-${settle.booking.id}`,
  settle,
});

/** The server's list, with each clash told once, and all customers of somebody who is off as one matter. */
export function attentionItems(
  rows: readonly BookingAttentionRow[],
  writes: readonly PendingBookingWrite[],
  days: OpenDays,
): AttentionItem[] {
  // Bookings whose clash row has been read so far, including those that were skipped.
  const listed = new Set<string>();
  const items: AttentionItem[] = [];
  for (const [at, row] of rows.entries()) {
    if (row.kind === 'staff_off') {
      // Rows without a start share the empty date, and so one matter for each person.
      const date = row.starts_at ? openDayAt(days, Date.parse(row.starts_at)) : '';
      // By the person, not the name: there may be two Budis.
      const key = `staff_off-${row.staff_id ?? ''}-${date}`;
      // When nothing is found the index is -1, and reading there gives undefined, which leads to
      // the push below.
      const known = items.findIndex((item) => item.key === key);
      const before = items[known];
      // Replaced in place by a copy, so the matter keeps its position and the earlier object is
      // not changed.
      if (before?.source === 'staffOff') items[known] = { ...before, rows: [...before.rows, row] };
      else {
        const [staffName = ''] = row.staff_names;
        items.push({ source: 'staffOff', key, staffId: row.staff_id ?? '', staffName, date, rows: [row] });
      }
      continue;
    }
    if (row.kind === 'conflicted') {
      const peers = row.conflict_with;
      // Skipped only if every peer was listed before. Where A clashes with B and B with C, A is
      // shown, B too because C is still new, and C is dropped. The length check is needed since
      // every() is true for an empty list.
      const isTold = peers.length > 0 && peers.every(({ booking_id }) => listed.has(booking_id));
      if (row.booking_id) listed.add(row.booking_id);
      if (isTold) continue;
    }
    // The row's index is the last resort, to keep keys apart when there is neither a booking nor
    // an order.
    items.push({ source: 'server', key: `${row.kind}-${row.booking_id ?? row.order_id ?? at}`, row });
  }
  // Refused sales share the queue's entry type but are not matters about bookings.
  const refused = writes.filter(({ entry, isRefused }) => isRefused && entry.kind !== 'sale');
  return [
    ...items,
    ...refused.map(({ entry }): AttentionItem => {
      const key = `q-${entry.kind}-${entry.clientEventId}`;
      const name = entry.kind === 'serviceBookingCreate' ? String(entry.body.contact_name ?? '') : '';
      return { source: 'refused', key, entry, name };
    }),
  ];
}
