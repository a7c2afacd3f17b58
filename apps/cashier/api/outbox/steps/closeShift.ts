import type { CloseShift } from '@meradin/wire/shifts';
import type { ApiErrorBody } from '../../http/apiError';
import { apiErrorCode } from '../../http/errors';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { apiFetch, tenantHeaders } from '../drainRequest';
import type { EntryOf } from '../entry';
import type { CloseShiftRejected, DrainOutcome } from '../outcome';
import { isPlaceholderId } from '../placeholders';
import { slots } from '../slots';
import { acked, type DrainStep, notYetSynced } from '../step';

type CloseShiftEntry = EntryOf<'closeShift'>;

/** The server adds up the whole shift before it answers. */
const CLOSE_TIMEOUT_MS = 30_000;

export const drainCloseShift: DrainStep<'closeShift'> = async (entry) => {
  const { shiftId } = entry;
  const orphan = notYetSynced('parent shift', shiftId);
  if (orphan) return orphan;
  try {
    await apiFetch(`/v1/shifts/${encodeURIComponent(shiftId)}/close`, {
      method: 'POST',
      headers: { ...tenantHeaders(entry), 'Content-Type': 'application/json' },
      body: JSON.stringify(bodyOf(entry)),
      timeoutMs: CLOSE_TIMEOUT_MS,
    });
    return acked;
  } catch (error) {
    const failure = classifyError(drainErrorMessage(error));
    if (failure === 'transient') return failureOutcome(error);
    const isClosed = failure === '409' && has(error, 'already_closed');
    return isClosed ? closedBefore(entry, error) : refused(entry, error);
  }
};

function bodyOf(entry: CloseShiftEntry): CloseShift {
  // Bills that never reached the server need no decision there.
  const known = (ids: string[] = []) => ids.filter((id) => !isPlaceholderId(id));
  const voided = known(entry.voidTabIds);
  const carried = known(entry.carryTabIds);
  const isNoneLeft = voided.length === 0 && (entry.voidTabIds ?? []).length > 0;
  return {
    counted_cash: entry.countedCash,
    closed_by_user_id: entry.closedByUserId,
    client_event_id: entry.clientEventId,
    queued: true,
    actor_authenticated_offline: entry.authoredOffline === true,
    notes: entry.notes || undefined,
    denominations: entry.denominations as CloseShift['denominations'],
    is_end_of_day: entry.isEndOfDay,
    force_close_open_tabs: (entry.forceCloseOpenTabs && !isNoneLeft) || undefined,
    void_tab_ids: voided.length > 0 ? voided : undefined,
    carry_tab_ids: carried.length > 0 ? carried : undefined,
    manager_override_user_id: entry.managerOverrideUserId,
    client_closed_at: entry.clientClosedAt ?? entry.clientCreatedAt,
    noncash_counts: entry.noncashCounts as CloseShift['noncash_counts'],
    cash_count_skipped: entry.cashCountSkipped || undefined,
  };
}

function closedBefore(entry: CloseShiftEntry, error: unknown): DrainOutcome {
  if ((error as { body?: ApiErrorBody }).body?.details?.replay === 'true') return acked;
  notice(entry, 'auto_closed');
  return { outcome: 'acked', closeShiftRejected: rejection(entry, { kind: 'auto_closed' }) };
}

function refused(entry: CloseShiftEntry, error: unknown): DrainOutcome {
  const why = reasonOf(error);
  if (why.kind === 'needs_manager_pin') notice(entry, why.kind);
  return {
    outcome: 'quarantine',
    error: drainErrorMessage(error),
    closeShiftRejected: rejection(entry, why),
  };
}

function reasonOf(error: unknown): Pick<CloseShiftRejected, 'kind' | 'tabReason'> {
  if (has(error, 'variance_requires_override') || has(error, 'override_not_manager')) {
    return { kind: 'needs_manager_pin' };
  }
  if (has(error, 'open_tab_has_payment')) return { kind: 'tabs_refused', tabReason: 'holds_payment' };
  if (has(error, 'rental_session_on_bill')) return { kind: 'tabs_refused', tabReason: 'rental_time' };
  if (has(error, 'open_tabs_remain')) return { kind: 'tabs_refused', tabReason: 'no_choice' };
  return { kind: 'refused' };
}

const has = (error: unknown, code: string): boolean =>
  apiErrorCode(error) === code || drainErrorMessage(error).includes(code);

const rejection = (
  { shiftId, countedCash }: CloseShiftEntry,
  why: Pick<CloseShiftRejected, 'kind' | 'tabReason'>,
): CloseShiftRejected => ({ shiftId, countedCash, ...why });

function notice({ shiftId, countedCash }: CloseShiftEntry, kind: 'auto_closed' | 'needs_manager_pin') {
  slots
    .saveCloseShiftNotice({ shiftId, kind, countedCash, at: Date.now() })
    .catch((error) => console.warn('outbox: a notice about a shift was not kept', error));
}
