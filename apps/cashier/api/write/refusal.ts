import { apiErrorCode, errorStatus, isNotFromApi, isTransient, wasNotSent } from '../http/errors';

/** Conflicts that pass: a shift may still be on its way, and a repeated write is there already. */
const PASSING_CONFLICTS = ['no_open_shift_to_settle', 'duplicate_request'];

/**
 * Whether the server has decided against a sale or a change of a bill. Only then is it certain that nothing came of
 * it; everything else goes into the queue. A conflict with a name is such a decision: the bill is closed, the
 * balance too low.
 */
export function isRefusal(error: unknown): boolean {
  if (!isTransient(error)) return true;
  const code = apiErrorCode(error);
  return (
    errorStatus(error) === 409 && !isNotFromApi(error) && code !== null && !PASSING_CONFLICTS.includes(code)
  );
}

/** Whether the server may have done it all the same: only its answer got lost. */
export const mayBeDone = (error: unknown): boolean => !isRefusal(error) && !wasNotSent(error);

const DRIFT_CODES = [
  'line_totals_mismatch',
  'grand_total_understated',
  'payment_sum_mismatch',
  'bill_charges_differ',
  'split_line_not_found',
];

/** The bill, a price or a tax has changed since the till read it: read it again, show the new total, and ask again. */
export const isTabDriftError = (error: unknown): boolean => DRIFT_CODES.includes(apiErrorCode(error) ?? '');
