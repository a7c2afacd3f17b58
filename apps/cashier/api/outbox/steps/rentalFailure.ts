import type { ApiErrorBody } from '../../http/apiError';
import { apiErrorCode } from '../../http/errors';
import { drainErrorMessage, failureOutcome } from '../classify';
import type { DrainOutcome, RentalStateChanged } from '../outcome';
import type { OutboxEntry } from '../queue/entry';
import { acked } from '../step';

const STATE_CHANGED = 'rental_session_state_changed';

const bodyOf = (error: unknown) => (error as { body?: ApiErrorBody | null }).body;

function changedBy(error: unknown): string | null {
  const device = bodyOf(error)?.by_device_id;
  return typeof device === 'string' && device ? device : null;
}

/** What the server refuses since the session has moved on is dropped: its state there wins, and the cashier learns so. */
export function rentalFailure(error: unknown, sessionId: string): DrainOutcome {
  const dropped = (notice: Omit<RentalStateChanged, 'sessionId'>): DrainOutcome => ({
    outcome: 'acked',
    rentalStateChanged: [{ sessionId, ...notice }],
  });
  switch (apiErrorCode(error)) {
    case STATE_CHANGED:
      return dropped({ byDeviceId: changedBy(error) });
    case 'undo_window_passed':
      return dropped({ byDeviceId: null, reason: 'undo_window_passed' });
    case 'rental_shorten_past_floor':
      return dropped({ byDeviceId: null, reason: 'shorten_refused' });
    default:
      return failureOutcome(error);
  }
}

/** For what makes or sells something: that another device was first must not lose it. */
export function firstComeFailure(error: unknown, sessionId: string): DrainOutcome {
  if (apiErrorCode(error) !== STATE_CHANGED) return rentalFailure(error, sessionId);
  const text = `${drainErrorMessage(error)} by_device_id=${changedBy(error) ?? 'unknown'}`;
  return { outcome: 'quarantine', error: text };
}

export function rentalStartFailure(error: unknown, sessionId: string): DrainOutcome {
  const running = bodyOf(error)?.session as { id?: unknown } | undefined;
  const isOwn = apiErrorCode(error) === STATE_CHANGED && running?.id === sessionId;
  return isOwn ? acked : firstComeFailure(error, sessionId);
}

/** Refuses what belongs to a session that the server doesn't know, since its start was refused. */
export function startRefused(refused: readonly OutboxEntry[], sessionId: string): DrainOutcome | null {
  const isStart = (entry: OutboxEntry) =>
    (entry.kind === 'rentalStart' || entry.kind === 'bookingArrive') && entry.sessionId === sessionId;
  return refused.some(isStart)
    ? { outcome: 'quarantine', error: `rental start ${sessionId} not synced` }
    : null;
}
