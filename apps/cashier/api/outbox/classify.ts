import { ApiError } from '../http/apiError';
import { apiErrorCode, errorMessage, errorStatus, is403Permanent, isNotFromApi } from '../http/errors';
import type { DrainOutcome } from './outcome';

export type ErrorClass = 'transient' | '409' | '4xx';

export interface ClassifyOptions {
  /** For writes that carry a PIN: signing in again would not make it right. */
  authIsPermanent?: boolean;
}

/** The text that stays on the entry. It begins with the request's path and ends with the server's code. */
export const drainErrorMessage = errorMessage;

/** Whoever is signed in does not work in the entry's business: that says nothing about the write. */
const WRONG_PERSON = '[tenant_forbidden]';
/** The server is older than this program, and takes the write once it is renewed. */
const OLD_SERVER = '[unknown_route]';

/** Whether a failed write may be sent again, by the text of its failure. */
export function classifyError(
  message: string,
  { authIsPermanent = false }: ClassifyOptions = {},
): ErrorClass {
  const status = isNotFromApi(message) ? null : errorStatus(message);
  if (status === 409) return '409';
  if (status === null || status < 400 || status > 499 || status === 408 || status === 429) return 'transient';
  if (message.endsWith(WRONG_PERSON) || message.endsWith(OLD_SERVER)) return 'transient';
  if (authIsPermanent) return '4xx';
  if (status === 401 || (status === 403 && !is403Permanent(null, message))) return 'transient';
  return '4xx';
}

interface FailureRule extends ClassifyOptions {
  /** What a 409 means: that the server has done this write before, or that something stands in its way. */
  conflict?: 'acked' | 'quarantine';
}

/** What a failed request means for its entry. Kinds with rules of their own look at the error first. */
export function failureOutcome(
  error: unknown,
  { conflict = 'quarantine', ...options }: FailureRule = {},
): DrainOutcome {
  const text = drainErrorMessage(error);
  // The server books money into an open shift only: it waits until there is one.
  if (apiErrorCode(error) === 'no_open_shift_to_settle') {
    return { outcome: 'transient', error: text, needsShift: true };
  }
  const failure = classifyError(text, options);
  // Whoever said it has to hear that it doesn't count, also where other conflicts mean that it is done.
  const isOvertaken = apiErrorCode(error) === 'newer_word';
  if (failure === '409' && conflict === 'acked' && !isOvertaken) return { outcome: 'acked' };
  if (failure !== 'transient') return { outcome: 'quarantine', error: text };
  // The others can go on.
  if (text.endsWith(OLD_SERVER)) return { outcome: 'transient', error: text };
  const status = errorStatus(error);
  const isServerFault = status !== null && status >= 500 && !isNotFromApi(error);
  // What the till itself can't send may be one torn write: a count of the drawer must not wait for it for ever.
  const isAlone = isServerFault || !(error instanceof ApiError);
  return { outcome: 'transient', error: text, ...(isAlone ? { serverFault: true } : { endsPass: true }) };
}
