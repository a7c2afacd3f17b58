import { cameFromApi } from '../../api/http/answerOrigin';
import { apiErrorCode } from '../../api/http/errors';
import { writeRequest } from '../../api/http/request';
import { apiUrl, isApiConfigured } from '../../api/http/serverAddress';
import { noteServerClock } from '../../api/http/serverClock';
import { BOOTSTRAP_FETCH_TIMEOUT_MS, fetchWithTimeout } from '../../api/http/timeLimits';

/** The server refused a request of somebody who isn't signed in yet, or gave no answer ("network"). */
export class AuthError extends Error {
  override name = 'AuthError';
  constructor(
    readonly code: string,
    readonly detail: { status?: number; retryAfterS?: number; passwordLogin?: boolean } = {},
  ) {
    super(code);
  }
}

export const authCodeOf = (error: unknown): string =>
  error instanceof AuthError ? error.code : (apiErrorCode(error) ?? 'unknown');

/** Outside the pipeline: no bearer, no business, and sent also while the device believes to be offline. */
export async function authRequest<Answer = void>(
  path: string,
  body?: object,
  headers?: Record<string, string>,
): Promise<Answer> {
  if (!isApiConfigured()) throw new AuthError('api_not_configured');
  const request: RequestInit = body ? writeRequest('POST', body, { headers }) : { headers };

  let answer: Response;
  let text: string;
  try {
    answer = await fetchWithTimeout(apiUrl() + path, request, BOOTSTRAP_FETCH_TIMEOUT_MS);
    text = await answer.text();
  } catch {
    throw new AuthError('network');
  }
  const json = parse(text);
  // A hotel's login page answers every address.
  if (!cameFromApi(answer, json)) throw new AuthError('network');
  noteServerClock(answer);
  if (answer.ok) return json as Answer;
  const wait = Number(answer.headers.get('Retry-After'));
  throw new AuthError(typeof json?.error === 'string' ? json.error : 'unknown', {
    status: answer.status,
    ...(wait > 0 && Number.isFinite(wait) && { retryAfterS: wait }),
    ...(json?.password_login === true && { passwordLogin: true }),
  });
}

function parse(text: string) {
  try {
    return JSON.parse(text) ?? undefined;
  } catch {
    return undefined;
  }
}
