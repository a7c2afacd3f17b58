import type { ClosedShift } from '@meradin/wire/shift/shifts';
import { ApiError, type ApiErrorBody } from '../http/apiError';
import { apiErrorCode, errorStatus } from '../http/errors';
import type { EntryOf } from '../outbox/queue/entry';
import { sendWrite } from '../write/sendWrite';
import { noteShiftClosed } from './shiftReports';

/** What the person who closes has to do about a refusal. */
export type CloseShiftRefusal =
  | 'expected_cash_changed'
  | 'manager_override_required'
  | 'variance_requires_override'
  | 'open_tabs_remain'
  | 'shift_already_closed';

export class CloseShiftError extends ApiError {
  override name = 'CloseShiftError';
  readonly kind: CloseShiftRefusal;
  /** Of "open_tabs_remain". */
  readonly openTabCount: number;

  constructor(kind: CloseShiftRefusal, status: number, body: ApiErrorBody) {
    super(body.message || kind, status, { ...body, error: kind });
    this.kind = kind;
    this.openTabCount = typeof body.open_tab_count === 'number' ? body.open_tab_count : 0;
  }
}

/**
 * One count of the drawer has one `client_event_id`, whether it is sent, repeated or queued: else the server would
 * take the second for another person's count.
 */
export async function closeShift(
  entry: EntryOf<'closeShift'>,
  options: Parameters<typeof sendWrite>[1] = {},
): Promise<ClosedShift> {
  try {
    const answer = await sendWrite<ClosedShift>(entry, options);
    noteShiftClosed(entry.shiftId);
    return answer;
  } catch (error) {
    const kind = refusalOf(error);
    if (!kind) throw error;
    throw new CloseShiftError(kind, errorStatus(error)!, (error as { body?: ApiErrorBody }).body ?? {});
  }
}

const NAMED = [
  'expected_cash_changed',
  'manager_override_required',
  'variance_requires_override',
  'open_tabs_remain',
] as const;

function refusalOf(error: unknown): CloseShiftRefusal | null {
  const code = apiErrorCode(error);
  if (errorStatus(error) === 409 && (code === null || code === 'shift_already_closed')) {
    return 'shift_already_closed';
  }
  return NAMED.find((kind) => kind === code) ?? null;
}
