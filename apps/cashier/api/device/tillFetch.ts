import { cameFromApi } from '../http/answerOrigin';
import type { ApiErrorBody } from '../http/apiError';
import { apiUrl } from '../http/serverAddress';
import { getPairing, renewPairing } from './pairing';

/** What came of a request; none of them throws. */
export type TillAnswer =
  | { kind: 'ok'; status: number; body?: unknown }
  | { kind: 'http'; status: number; code: string; body?: unknown }
  | { kind: 'network' | 'timeout' | 'unpaired' };

interface TillRequest {
  method: 'GET' | 'POST';
  body?: FormData;
  timeoutMs?: number;
}

/** A request of the till itself, whoever is signed in: people clock in before anyone has. */
export async function tillFetch(path: string, { method, body, timeoutMs }: TillRequest): Promise<TillAnswer> {
  const token = getPairing()?.token;
  const address = apiUrl();
  if (!token || !address) return { kind: 'unpaired' };
  const controller = new AbortController();
  const timer = timeoutMs === undefined ? undefined : setTimeout(() => controller.abort(), timeoutMs);
  try {
    const headers = { Authorization: `Bearer ${token}` };
    const answer = await fetch(address + path, { method, headers, body, signal: controller.signal });
    const text = await answer.text();
    // A tablet at the door that nobody ever signs in at lives by this.
    const renewed = answer.headers.get('X-Kitchen-Token');
    if (renewed && getPairing()?.token === token) await renewPairing(renewed);
    const content = parsed(text);
    // A hotel's login page has taken no punch, and refuses none either.
    if (answer.status < 500 && !cameFromApi(answer, content as ApiErrorBody)) return { kind: 'network' };
    return answerOf(answer, content);
  } catch {
    return { kind: controller.signal.aborted ? 'timeout' : 'network' };
  } finally {
    clearTimeout(timer);
  }
}

function answerOf({ ok, status }: Response, body: unknown): TillAnswer {
  if (ok) return { kind: 'ok', status, body };
  const code = (body as { error?: unknown } | undefined)?.error;
  return { kind: 'http', status, code: typeof code === 'string' ? code : `http_${status}`, body };
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

const SHORTEST_RETRY_MS = 1_000;

/** A connection that broke at once is worth a second try within the same time. A form serves only one. */
export async function postRetryingOnce(
  path: string,
  makeBody: () => FormData,
  timeoutMs?: number,
): Promise<TillAnswer> {
  const startedAt = performance.now();
  const answer = await tillFetch(path, { method: 'POST', body: makeBody(), timeoutMs });
  if (answer.kind !== 'network') return answer;
  if (timeoutMs === undefined) return tillFetch(path, { method: 'POST', body: makeBody() });
  const left = timeoutMs - (performance.now() - startedAt);
  if (left < SHORTEST_RETRY_MS) return answer;
  return tillFetch(path, { method: 'POST', body: makeBody(), timeoutMs: left });
}
