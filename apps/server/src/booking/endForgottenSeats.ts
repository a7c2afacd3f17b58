import { tablesOf } from '@meradin/domain/booking/holds';
import { OPEN } from '../bills/openOrder.ts';
import { orders } from '../bills/rows.ts';
import type { TimedCall } from '../core/timer.ts';
import { LIVE, rentalSessions } from '../rental/rows.ts';
import { reservations, waitlistEntries } from './rows.ts';

/** Nobody sits at a table for longer without ordering anything. */
const LONGEST_MS = 12 * 3_600_000;

/** Guests who sat down and never had a bill, or paid at once, and whose table nobody has wiped. */
export const endForgottenSeats = {
  name: 'end forgotten seats',
  run({ db, now, publish }: TimedCall): void {
    const before = new Date(Date.parse(now) - LONGEST_MS).toISOString();
    for (const row of db.list(reservations, { status: 'seated' })) {
      const since = row.seated_at ?? row.reserved_for;
      if (since > before) continue;
      const { outlet_id, arrived_session_id } = row;
      // Whoever plays hasn't left; bookings of former versions may have outlasted their game.
      const game = db.find(rentalSessions, arrived_session_id);
      if (game && LIVE.includes(game.status)) continue;
      if (tablesOf(row).some((table_id) => db.first(orders, { outlet_id, table_id, status: OPEN }))) continue;
      db.update(reservations, row.id, { status: 'completed' });
      publish(outlet_id, { kind: 'tables_changed' });
    }
    // Nor waits for one until the next evening.
    for (const { id, outlet_id, created_at } of db.list(waitlistEntries, { status: 'waiting' })) {
      if (created_at > before) continue;
      db.update(waitlistEntries, id, { status: 'cancelled' });
      publish(outlet_id, { kind: 'tables_changed' });
    }
  },
};
