/*
 * Adds three reservations, half an hour apart, and two parties on the waitlist. The floor tables
 * must be stored first, as reservations find theirs by code.
 */
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { reservations, waitlistEntries } from '../booking/rows.ts';
import { floorTables } from '../tables/tables.ts';
import type { SampleShop } from './sampleShop.ts';

const MINUTE_MS = 60_000;
const HALF_HOUR_MS = 30 * MINUTE_MS;
const DAY_MS = 86_400_000;

/** Who comes tonight, one party without a table yet, and two who wait at the door. */
export function addExpectedGuests({ db, outlet, now }: SampleShop): void {
  const offset = utcOffsetOf(outlet) * MINUTE_MS;
  // Adding the offset before rounding down finds the outlet's own midnight, and taking it off
  // again returns to UTC. At UTC+7 the result, 18:30, is 11:30 UTC.
  const evening = Math.floor((now.getTime() + offset) / DAY_MS) * DAY_MS - offset + 18.5 * 60 * MINUTE_MS;
  const soon = Math.ceil(now.getTime() / HALF_HOUR_MS) * HALF_HOUR_MS;
  // Once 18:30 has passed, the next half hour is used, so no reservation lies in the past.
  const first = Math.max(evening, soon);
  const tables = db.list(floorTables, { outlet_id: outlet.id });
  // A code that is left out or unknown gives no table.
  const guests: [name: string, phone: string, size: number, code?: string][] = [
    ['Bu Rina', '+6281211110001', 4, '6'],
    ['Pak Joko', '+6281211110002', 2],
    ['Keluarga Hutapea', '+6281211110003', 4, '9'],
  ];
  for (const [i, [contact_name, contact_phone, party_size, code]] of guests.entries()) {
    db.insert(reservations, {
      outlet_id: outlet.id,
      contact_name,
      contact_phone,
      party_size,
      status: 'booked',
      table_id: tables.find((table) => table.code === code)?.id ?? null,
      reserved_for: new Date(first + i * HALF_HOUR_MS).toISOString(),
    });
  }
  for (const [contact_name, party_size] of [
    ['Mbak Dewi', 2],
    ['Kevin', 3],
  ] as const) {
    db.insert(waitlistEntries, { outlet_id: outlet.id, contact_name, party_size, status: 'waiting' });
  }
}
