/*
 * Leaves one open booking request from the website, made three minutes ago, for two hours in the
 * class of Meja VIP 1. It asks for a class and not for a certain table, and needs the rental
 * configuration to be there.
 */
import { randomUUID } from 'node:crypto';
import { kindName } from '../../guests/siteOffers.ts';
import { siteRequests } from '../../guests/siteRows.ts';
import { rentalConfigOf } from '../../rental/configStore.ts';
import type { SampleShop } from '../sampleShop.ts';

const MINUTE_MS = 60_000;
const HALF_HOUR_MS = 30 * MINUTE_MS;

/** Somebody has asked on the hall's page for a table later on, and waits for an answer. */
export function addWebBooking({ db, outlet, now }: SampleShop): void {
  const config = rentalConfigOf(db);
  const { kelas_id } = config.units.find(({ code }) => code === 'Meja VIP 1')!;
  // Five hours ahead, rounded up to a half hour: at 10:10 it gives 15:30, and at 10:00 exactly
  // 15:00.
  const later = Math.ceil((now.getTime() + 5 * 60 * MINUTE_MS) / HALF_HOUR_MS) * HALF_HOUR_MS;
  db.insert(siteRequests, {
    outlet_id: outlet.id,
    client_event_id: randomUUID(),
    kind: 'rental_booking',
    status: 'open',
    contact_name: 'Kevin',
    contact_phone: '+6281211110015',
    party_size: 4,
    kelas_id,
    wish: kindName(config, kelas_id),
    duration_minutes: 120,
    wanted_at: new Date(later).toISOString(),
    created_at: new Date(now.getTime() - 3 * MINUTE_MS).toISOString(),
    lines: [],
    bill_lines: [],
  });
}
