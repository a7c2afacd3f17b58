import type { TimedJob } from '../core/timer.ts';
import { follow } from './follow.ts';
import { noteStatus, qrisCharges } from './qrisCharges.ts';

/** One till has one; more are left only by a long outage, and asked about in turn. */
const AT_ONCE = 50;

/**
 * Codes of which no till asks any more, until the gateway has told their end: a guest may have paid in the last minute, or
 * while the server was off. One that was ended without an answer is ended again, or its guest could pay twice.
 */
export const hearOfLeftCodes: TimedJob = {
  name: 'codes that nobody waits for',
  run(call) {
    const { db, now, gateway, askFirst } = call;
    const open = db.list(qrisCharges, { is_open: true }, { order: '-created_at', limit: AT_ONCE });
    for (const { id, charge_id, status, expires_at } of open) {
      if (status === 'settled' || status === 'refunded') follow(call, id);
      else if (gateway && (status === 'cancelled' || expires_at <= now))
        askFirst(
          status === 'cancelled' ? gateway.cancel(charge_id) : gateway.status(charge_id),
          (later, heard) => {
            noteStatus(later, id, heard);
            follow(later, id);
          },
        );
    }
  },
};
