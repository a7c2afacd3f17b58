/*
 * Sends one prepared request and turns all but a success or a 304 into a thrown ApiError, marked
 * when it was not sent, got no answer or was answered by something else than the API. An answer's
 * origin is checked before the online status, the clock and new bearers are taken from it, and
 * only then is a refusal thrown. The body of a success stays unread until `readJson`, which ends
 * the time limit.
 */
import { isForcedOffline, isOfflineConfirmed, recordFetchOutcome } from '../online/onlineStatus';
import { cameFromApi } from './answerOrigin';
import { ApiError, type ApiErrorBody } from './apiError';
import { errorMessage, markNoAnswer, markNotFromApi, markNotSent, NOT_FROM_API_TAG } from './errors';
import { refuseHeldWrite } from './heldWrites';
import { isQuietRequest } from './quietRequests';
import { adoptRefreshedBearers } from './refreshedBearers';
import { tellRefusal } from './refusalEvents';
import type { PreparedRequest } from './request';
import { noteRequestTenant } from './requestTenants';
import { apiUrl, isApiConfigured } from './serverAddress';
import { noteServerClock } from './serverClock';
import { BODY_TIMEOUT_MS, DEFAULT_API_TIMEOUT_MS, limitRequest, PICTURE_TIMEOUT_MS } from './timeLimits';
import { isStaffTokenAwaited } from './tokens';

export interface Exchange {
  answer: Response;
  /** The body as JSON; undefined when there is none. */
  readJson: () => Promise<unknown>;
}

/** Sends one request. Gives the server's answer when that is a success or "not modified"; all else is thrown. */
export async function exchange(request: PreparedRequest): Promise<Exchange> {
  refuseUnsendable(request);
  const { path, method, headers, options } = request;
  if (typeof options.body === 'string') noteRequestTenant(options.body, request.tenantId);

  const limit = limitRequest(options.signal);
  // The caller's own abort is looked at first, as it says nothing about the connection and must
  // not be recorded as a failure. Running late gives "api /v1/sales: timed out", which
  // `isNetworkFailure` also knows from the text alone.
  const withoutAnswer = (error: unknown) => {
    limit.end();
    if (options.signal?.aborted) return markNoAnswer(new ApiError(`api ${path}: aborted`));
    if (!isQuietRequest(options.signal)) recordFetchOutcome(false);
    const reason = limit.isLate() ? 'timed out' : errorMessage(error);
    return markNoAnswer(new ApiError(`api ${path}: ${reason}`));
  };

  const usualMs = options.body instanceof FormData ? PICTURE_TIMEOUT_MS : DEFAULT_API_TIMEOUT_MS;
  limit.allow(options.timeoutMs ?? usualMs);
  let answer: Response;
  let text: string | undefined;
  try {
    answer = await fetch(apiUrl() + path, { method, headers, body: options.body, signal: limit.signal });
    limit.allow(BODY_TIMEOUT_MS);
    if (!isSuccess(answer)) text = await answer.text();
  } catch (error) {
    throw withoutAnswer(error);
  }

  const refusal = text === undefined ? undefined : parseRefusal(text);
  // A stranger's page must not count as being online. Its mark lets `isTransient` allow another
  // try even for a 422.
  if (!cameFromApi(answer, refusal)) {
    limit.end();
    if (!isQuietRequest(options.signal)) recordFetchOutcome(false);
    throw markNotFromApi(
      new ApiError(`api ${path}: ${answer.status} ${NOT_FROM_API_TAG} a stranger's page`, answer.status),
    );
  }
  recordFetchOutcome(true);
  noteServerClock(answer);
  // Refusals can bring a new bearer too, so this comes before they are thrown.
  await adoptRefreshedBearers(request, answer);
  if (text !== undefined) {
    limit.end();
    const error = new ApiError(refusalText(path, answer, refusal), answer.status, refusal);
    tellRefusal(request, error);
    throw error;
  }
  // These have no body, so a caller may never come to `readJson`, which would end the limit.
  if (answer.status === 204 || answer.status === 304) limit.end();
  return {
    answer,
    async readJson() {
      try {
        const json = await answer.text();
        limit.end();
        return json ? JSON.parse(json) : undefined;
      } catch (error) {
        throw withoutAnswer(error);
      }
    },
  };
}

/**
 * Without a mark for "not sent", `leftUnanswered` takes a network failure for a write that may
 * have been done.
 */
function refuseUnsendable({ path, method, bearer, options }: PreparedRequest): void {
  if (method !== 'GET') refuseHeldWrite();
  if (options.kitchenScoped && bearer?.kind !== 'kitchen') {
    throw markNotSent(new ApiError(`api ${path}: kitchen_unpaired`));
  }
  if (!isApiConfigured()) throw markNotSent(new ApiError('PUBLIC_API_URL not set'));
  // Has to come before the next check, which would ask for a sign-in while the token is still
  // awaited.
  if (!bearer && isStaffTokenAwaited()) throw markNoAnswer(new ApiError(`api ${path}: staff_token_awaited`));
  if (!bearer) throw markNotSent(new ApiError('Tidak ada sesi aktif — silakan login.'));
  if (isForcedOffline()) {
    recordFetchOutcome(false);
    throw markNoAnswer(new ApiError(`api ${path}: debug offline mode forced`));
  }
  if (isOfflineConfirmed() && !options.sendWhileOffline) {
    throw markNoAnswer(new ApiError(`api ${path}: offline_fast_fail`));
  }
}

const isSuccess = ({ ok, status }: Response) => ok || status === 304;

function parseRefusal(text: string): ApiErrorBody | undefined {
  try {
    const body = JSON.parse(text);
    return typeof body === 'object' && body !== null ? body : undefined;
  } catch {
    return undefined;
  }
}

function refusalText(path: string, { status, statusText }: Response, refusal?: ApiErrorBody): string {
  const code = refusal?.error;
  // `errorStatus` reads the status right after the path, and `is403Permanent` looks for the code
  // at the very end: "api /v1/sales: 403 refused [capability_denied]" is final, the same without
  // brackets is not.
  return `api ${path}: ${status} ${refusal?.message ?? (statusText || 'refused')}${code ? ` [${code}]` : ''}`;
}
