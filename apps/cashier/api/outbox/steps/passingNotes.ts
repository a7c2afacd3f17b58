import { apiErrorCode, errorStatus, isNotFromApi } from '../../http/errors';
import { drainErrorMessage } from '../classify';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { acked, type DrainSteps } from '../step';
import { failureOf } from './settled';

const MAX_SERVER_FAILURES = 10;

type Note = EntryOf<'waitlistCall' | 'waitlistSeat' | 'cartCleared' | 'reservationSeat'>;

/** Notes of the moment: nobody misses one so much that a server which can't take it is asked for ever. */
async function sendNote(entry: Note): Promise<DrainOutcome> {
  try {
    await sendEntry(entry);
    return acked;
  } catch (error) {
    const outcome = failureOf(entry, error);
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

export const noteSteps: DrainSteps = {
  waitlistCall: sendNote,
  waitlistSeat: sendNote,
  reservationSeat: sendNote,
  cartCleared: sendNote,
};
