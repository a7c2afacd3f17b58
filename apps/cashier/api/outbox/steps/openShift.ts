/*
 * Sends the opening of a shift and ties the local shift id to the one the server uses. If the
 * server answers with a conflict, the entry either joins the shift that runs at the outlet or
 * adopts the one already open on this device. Both ways first look for a close of that shift that
 * hasn't been sent, and wait if there is one. Each success ends in `opened`, which hands on the
 * pair of ids.
 */
import type { ActiveShift, JoinShift, Shift } from '@meradin/wire/shift/shifts';
import type { ApiErrorBody } from '../../http/apiError';
import { apiErrorCode, errorMessage } from '../../http/errors';
import { writeRequest } from '../../http/request';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { apiFetch, sendEntry, tenantHeaders } from '../drainRequest';
import { type DrainOutcome, WAITING_FOR_PREVIOUS_CLOSE } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { slots } from '../slots';
import type { DrainStep, PassContext } from '../step';

type OpenShiftEntry = EntryOf<'openShift'>;

export const drainOpenShift: DrainStep<'openShift'> = async (entry, pass) => {
  try {
    return opened(entry, await sendEntry<Shift>(entry, { ends_at: endOf(entry, pass) }));
  } catch (error) {
    if (classifyError(drainErrorMessage(error)) !== '409') return failureOutcome(error);
    return apiErrorCode(error) === 'outlet_shift_already_open'
      ? joinRunning(entry, pass, error)
      : adoptOwn(entry, pass, error);
  }
};

/** A shift that is over already is one of the past, whoever works at the outlet by now. */
function endOf({ localShiftId }: OpenShiftEntry, { queued }: PassContext): string | undefined {
  // Looks for the close by the local id, since the server has given no other yet.
  const close = queued().find((entry) => entry.kind === 'closeShift' && entry.shiftId === localShiftId);
  return (
    close && ((close as EntryOf<'closeShift'>).clientClosedAt ?? close.clientCreatedAt ?? close.enqueuedAt)
  );
}

/** Two tills opened the outlet's shift without a connection: the second one joins the first, with its float. */
async function joinRunning(entry: OpenShiftEntry, pass: PassContext, error: unknown): Promise<DrainOutcome> {
  const running = String((error as { body?: ApiErrorBody }).body?.shift_id ?? '');
  // Joining now would tie the new shift to one that this till has already closed, so the entry
  // waits for that close.
  if (hasUnsentCloseFor(running, pass)) return waitForClose(running);
  const { device_id, opening_float, cashier_user_id, shares_drawer } = entry.body;
  // The event id is derived from that of the entry, so a repeated join carries the same one and
  // still differs from the opening. A till that shares the drawer sends no float, which would
  // otherwise count the same cash twice.
  const body = {
    client_event_id: `${entry.clientEventId}:join`,
    client_created_at: entry.clientCreatedAt,
    device_id,
    ...(!shares_drawer && { opening_float }),
    cashier_user_id,
  } satisfies JoinShift;
  try {
    const path = `/v1/shifts/${encodeURIComponent(running)}/join`;
    const request = writeRequest('POST', body, { headers: tenantHeaders(entry) });
    return opened(entry, await apiFetch<Shift>(path, request));
  } catch (joinError) {
    // Closed in this very moment: the next try opens a shift of its own.
    const isGone = apiErrorCode(joinError) === 'shift_already_closed';
    return isGone ? { outcome: 'transient', error: errorMessage(joinError) } : failureOutcome(joinError);
  }
}

/** The server has an open shift of this device. Unless that one is about to be closed, it is this one. */
async function adoptOwn(entry: OpenShiftEntry, pass: PassContext, error: unknown): Promise<DrainOutcome> {
  const text = drainErrorMessage(error);
  let shift: Shift | null;
  try {
    const path = `/v1/shifts/active?device_id=${encodeURIComponent(entry.body.device_id)}`;
    const headers = tenantHeaders(entry);
    ({ shift } = await apiFetch<ActiveShift>(path, { headers, revalidateBootReuse: true }));
  } catch (lookupError) {
    // A passing failure keeps the entry queued with the text of the first conflict. Any other
    // failure quarantines it, as nobody can tell which shift is meant.
    const failed = failureOutcome(lookupError);
    if (failed.outcome === 'transient') return { ...failed, error: text };
    const reason = `409 (active-shift lookup failed): ${errorMessage(lookupError)}`;
    return { outcome: 'quarantine', error: reason };
  }
  if (!shift) return { outcome: 'quarantine', error: `409 but no active shift on device: ${text}` };
  return hasUnsentCloseFor(shift.id, pass) ? waitForClose(shift.id) : opened(entry, shift);
}

const waitForClose = (shiftId: string): DrainOutcome => ({
  outcome: 'transient',
  error: WAITING_FOR_PREVIOUS_CLOSE,
  waitingOnParkedClose: true,
  waitedOnShiftId: shiftId,
});

/**
 * Refused closes count too: the shift is still open at the server, though the till has closed it.
 */
const hasUnsentCloseFor = (shiftId: string, pass: PassContext): boolean =>
  [...pass.queued(), ...pass.refused()].some(
    (entry) => entry.kind === 'closeShift' && entry.shiftId === shiftId,
  );

function opened({ localShiftId }: OpenShiftEntry, shift: Shift): DrainOutcome {
  // Not awaited: the server has the shift already, so a failure to remember it is only logged and
  // the entry is acknowledged anyway.
  slots
    .openedAtServer(localShiftId, shift)
    .catch((error) => console.warn('outbox: the open shift was not remembered', error));
  return { outcome: 'acked', shiftIdRewrite: { localShiftId, shiftId: shift.id } };
}
