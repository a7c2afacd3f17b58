import { onUncaughtError } from '../platform/uncaughtErrors';
import { scrub } from './boot/scrub';

export interface ClientError {
  /** ISO 8601 */
  at: string;
  message: string;
}

const KEPT = 10;
const LONGEST = 200;

/** The oldest first. Only in memory: for whoever looks into a till that acts up now. */
let errors: ClientError[] = [];

export function recordClientError(text: string) {
  const message = scrub(text).slice(0, LONGEST);
  errors = [...errors, { at: new Date().toISOString(), message }].slice(-KEPT);
}

export const getRecentErrors = (): ClientError[] => [...errors];

export function clearClientErrors() {
  errors = [];
}

onUncaughtError((error, isFatal) => {
  const text = error instanceof Error ? `${error.name}: ${error.message}` : String(error);
  recordClientError(isFatal ? `FATAL ${text}` : text);
});
