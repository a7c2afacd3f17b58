import type { ClosedShift } from '@meradin/wire/shift/shifts';
import type { ApiErrorBody } from '../../http/apiError';
import { apiErrorCode } from '../../http/errors';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { CloseShiftRejected, DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { slots } from '../slots';
import { acked, type DrainStep } from '../step';

type CloseShiftEntry = EntryOf<'closeShift'>;

export const drainCloseShift: DrainStep<'closeShift'> = async (entry) => {
  try {
    const closed = await sendEntry<ClosedShift | undefined>(entry);
    return closed?.kept_bills ? { outcome: 'acked', keptBills: closed.kept_bills } : acked;
  } catch (error) {
    const failure = classifyError(drainErrorMessage(error));
    if (failure === 'transient') return failureOutcome(error);
    const isClosed = failure === '409' && has(error, 'already_closed');
    return isClosed ? closedBefore(entry, error) : refused(entry, error);
  }
};

function closedBefore(entry: CloseShiftEntry, error: unknown): DrainOutcome {
  const { details } = (error as { body?: ApiErrorBody }).body ?? {};
  if (details?.replay === 'true') return acked;
  const why = rejection(entry, { kind: 'auto_closed' });
  if (details?.lost) return { outcome: 'acked', closeShiftRejected: { ...why, isLost: true } };
  notice(entry, 'auto_closed');
  return { outcome: 'acked', closeShiftRejected: why };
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
  if (
    has(error, 'variance_requires_override') ||
    has(error, 'override_not_manager') ||
    has(error, 'manager_override_required')
  ) {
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
