import type { RefusalCode } from '@meradin/wire/refusalCodes';
import type { ApiErrorBody, ErrorMarkers } from './apiError';

/** Stands in the text too, since a queued entry keeps its last error as text. Never at the end, where codes stand. */
export const NOT_FROM_API_TAG = '[not_from_api]';

/** These refusals end when the business, the person or the till is back. */
export const RECOVERABLE_403_CODES: readonly string[] = [
  'business_suspended',
  'user_archived',
  'device_revoked',
];

/** Sending these once more would only be refused again: a person has to decide something first. */
const DECIDED_CODES: readonly (string | null)[] = [
  'promo_changed',
  'debt_ceiling_exceeded',
  'titipan_unavailable',
];

export const markNotSent = <T>(error: T): T => mark(error, 'notSent');
export const markNoAnswer = <T>(error: T): T => mark(error, 'noAnswer');
export const markNotFromApi = <T>(error: T): T => mark(error, 'notFromApi');

export const wasNotSent = (error: unknown) => fieldsOf(error).notSent === true;
export const gotNoAnswer = (error: unknown) => fieldsOf(error).noAnswer === true;
/** Takes errors and the texts that queued entries keep of them. */
export const isNotFromApi = (error: unknown) =>
  fieldsOf(error).notFromApi === true || errorMessage(error).includes(NOT_FROM_API_TAG);

function mark<T>(error: T, marker: keyof ErrorMarkers): T {
  // A plain or frozen value stays unmarked.
  if (isApiErrorLike(error)) Reflect.set(error, marker, true);
  return error;
}

interface ErrorFields extends ErrorMarkers {
  status?: unknown;
  message?: unknown;
  body?: ApiErrorBody | null;
}

export const isApiErrorLike = (error: unknown): error is ErrorFields =>
  typeof error === 'object' && error !== null;

const fieldsOf = (error: unknown): ErrorFields => (isApiErrorLike(error) ? error : {});

export function errorMessage(error: unknown): string {
  const { message } = fieldsOf(error);
  return typeof message === 'string' ? message : String(error);
}

export function apiErrorCode(error: unknown): RefusalCode | null {
  const code = fieldsOf(error).body?.error;
  return typeof code === 'string' && code ? (code as RefusalCode) : null;
}

/** Also finds the code in a text that quotes the server's JSON. */
export const apiErrorCodeOf = (error: unknown): RefusalCode | null =>
  apiErrorCode(error) ?? codeInJson(errorMessage(error));

export const codeInJson = (text: string): RefusalCode | null =>
  (/"error":\s*"([a-z0-9_]+)"/.exec(text)?.[1] as RefusalCode | undefined) ?? null;

/**
 * The status that an error or its stored text names; null when there was none.
 * The pipeline's texts begin with the request's path, which may hold any number ("PROMO-450"),
 * so there it counts only in its own place. Other texts name only refusals: 409, else the first 4xx.
 */
export function errorStatus(error: unknown): number | null {
  const { status } = fieldsOf(error);
  if (typeof status === 'number') return status;
  const text = errorMessage(error);
  if (text.startsWith('api ')) return Number(/^api \S+: (\d{3})(?= |$)/.exec(text)?.[1]) || null;
  const named = text.match(/\b4\d\d\b/g) ?? [];
  return Number(named.find((word) => word === '409') ?? named[0]) || null;
}

/** Without the server's own code, a 403 comes from something on the way and may be gone the next time. */
export function is403Permanent(code: string | null | undefined, message: string): boolean {
  if (code) return !RECOVERABLE_403_CODES.includes(code);
  if (RECOVERABLE_403_CODES.some((recoverable) => message.includes(recoverable))) return false;
  return /\[[a-z0-9_]+\]$/.test(message);
}

/** Whether a write may be tried again or queued, instead of being shown as refused. */
export function isTransient(error: unknown): boolean {
  const code = apiErrorCode(error);
  if (DECIDED_CODES.includes(code)) return false;
  if (isNotFromApi(error)) return true;
  const status = errorStatus(error);
  if (status === null || status < 400 || status > 499) return true;
  if (status === 403) return !is403Permanent(code, errorMessage(error));
  return [401, 408, 409, 429].includes(status);
}

/** The device's sale number is one that the server has seen already. */
export function isDeviceSeqConflict(error: unknown): boolean {
  if (!error || apiErrorCode(error) === 'promo_changed' || isNotFromApi(error)) return false;
  return errorStatus(error) === 409;
}

const NETWORK_WORDS =
  /offline_fast_fail|debug offline mode forced|timed out|Failed to fetch|Network request failed|^network$/i;

/** Nothing came back from the server. */
export const isNetworkFailure = (error: unknown): boolean =>
  apiErrorCodeOf(error) === null && (gotNoAnswer(error) || NETWORK_WORDS.test(errorMessage(error)));

/** It may have been done, now or `before`: only the very same may be sent again. */
export const leftUnanswered = (failure: unknown, before = false): boolean =>
  isNetworkFailure(failure) && (before || !wasNotSent(failure));

interface TaxSettings {
  ppn_rate?: unknown;
  pb1_rate?: unknown;
  ppn_bm_rate?: unknown;
}

/** Before this, a bill would show a total without its taxes. A rate of null is loaded: the outlet has none. */
export const isTaxBasisReady = (state: string, taxes: TaxSettings | null | undefined): boolean =>
  state === 'ok' && [taxes?.ppn_rate, taxes?.pb1_rate, taxes?.ppn_bm_rate].some((rate) => rate !== undefined);
