import type { ClearedCart } from '@meradin/wire/bills/clearedCarts';
import type { SetReservationStatus } from '@meradin/wire/booking/reservations';
import type { CallWaitlistEntry, SetWaitlistStatus } from '@meradin/wire/booking/waitlist';
import { apiErrorCode, errorStatus, isNotFromApi } from '../../http/errors';
import { drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { acked, type DrainStep } from '../step';
import { knownIsDone } from './settled';

const MAX_SERVER_FAILURES = 10;

type Note = EntryOf<'waitlistCall' | 'waitlistSeat' | 'cartCleared' | 'reservationSeat'>;

/** Notes of the moment: nobody misses one so much that a server which can't take it is asked for ever. */
async function sendNote(
  entry: Note,
  path: string,
  body: object,
  method: 'POST' | 'PATCH' = 'POST',
): Promise<DrainOutcome> {
  try {
    await sendEntry(entry, method, path, body);
    return acked;
  } catch (error) {
    const outcome = failureOutcome(error, knownIsDone);
    const isServerFault = outcome.outcome === 'transient' && outcome.serverFault === true;
    // A server that doesn't know this address yet, which says nothing about the note.
    const isUnknownRoute = errorStatus(error) === 404 && !apiErrorCode(error) && !isNotFromApi(error);
    if (!isServerFault && !isUnknownRoute) return outcome;

    const serverFailures = (entry.serverFailures ?? 0) + 1;
    const text = drainErrorMessage(error);
    if (serverFailures >= MAX_SERVER_FAILURES) return { outcome: 'quarantine', error: text, serverFailures };
    return {
      outcome: 'transient',
      error: text,
      serverFailures,
      ...(isServerFault && { serverFault: true }),
    };
  }
}

export const drainWaitlistCall: DrainStep<'waitlistCall'> = (entry) =>
  sendNote(entry, `/v1/waitlist/${encodeURIComponent(entry.waitlistId)}/call`, {
    called_at: entry.calledAt,
    client_event_id: entry.clientEventId,
  } satisfies CallWaitlistEntry);

export const drainWaitlistSeat: DrainStep<'waitlistSeat'> = (entry) =>
  sendNote(
    entry,
    `/v1/waitlist/${encodeURIComponent(entry.waitlistId)}/status`,
    {
      client_event_id: entry.clientEventId,
      status: 'seated',
      seated_table_id: entry.tableId,
    } satisfies SetWaitlistStatus,
    'PATCH',
  );

export const drainReservationSeat: DrainStep<'reservationSeat'> = (entry) =>
  sendNote(entry, `/v1/reservations/${encodeURIComponent(entry.reservationId)}/status`, {
    client_event_id: entry.clientEventId,
    status: 'seated',
    seated_table_id: entry.tableId,
    moved_from: entry.fromTableId,
  } satisfies SetReservationStatus);

export const drainCartCleared: DrainStep<'cartCleared'> = (entry) =>
  sendNote(entry, '/v1/till/cart-cleared', {
    client_event_id: entry.clientEventId,
    outlet_id: entry.outletId,
    device_id: entry.deviceId || undefined,
    line_count: entry.lineCount,
    amount_minor: entry.amountMinor,
    client_created_at: entry.clientCreatedAt ?? entry.enqueuedAt,
  } satisfies ClearedCart);
