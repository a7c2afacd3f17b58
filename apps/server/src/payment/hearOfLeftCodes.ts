import type { TimedCall, TimedJob } from '../core/timer.ts';
import { follow } from './follow.ts';
import { noteStatus, type QrisChargeRow, qrisCharges } from './qrisCharges.ts';

/** One till has one; more are left only by a long outage, and asked about in turn. */
const AT_ONCE = 50;

/**
 * Codes of which no till asks any more, until the gateway has told their end: a guest may have paid in the last minute, or
 * while the server was off. One that was ended without an answer is ended again, or its guest could pay twice.
 */
export const hearOfLeftCodes: TimedJob = {
  name: 'codes that nobody waits for',
  run(call) {
    const { db, askFirst } = call;
    for (const charge of db.list(qrisCharges, { is_open: true }, { order: '-created_at', limit: AT_ONCE })) {
      const answer = endOf(call, charge);
      if (!answer) continue;
      askFirst(answer, (later, heard) => {
        noteStatus(later, charge.id, heard);
        follow(later, charge.id);
      });
    }
  },
};

function endOf({ gateway, now }: TimedCall, { charge_id, status, expires_at }: QrisChargeRow) {
  if (status === 'cancelled') return gateway?.cancel(charge_id);
  if (status === 'pending') return expires_at <= now ? gateway?.status(charge_id) : undefined;
  // Its money has come, and the server was stopped before it was booked.
  return Promise.resolve(status);
}
