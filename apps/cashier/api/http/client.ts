import { CACHE_EPOCH_MOVED, isCurrentCacheEpoch } from '../cache/cacheEpoch';
import { ApiError } from './apiError';
import { rememberBody, taggedBody } from './entityTags';
import { type Exchange, exchange } from './exchange';
import { bodyKeeper, createSharing, keptBody, whileWriting } from './readSharing';
import {
  type ApiRequest,
  isRead,
  type PreparedRequest,
  prepareRequest,
  readKey,
  tagKey,
  type WriteMethod,
  type WriteOptions,
  writeRequest,
} from './request';

const shareBody = createSharing<unknown>();
const shareAnswer = createSharing<Response>();

/**
 * Sends a request and gives the JSON of its answer, undefined when it has none.
 * The same object may be given to several callers: never change it.
 */
export async function apiFetch<T = unknown>(path: string, options: ApiRequest = {}): Promise<T> {
  const request = prepareRequest(path, options);
  if (!isRead(request)) return (await (await send(request)).readJson()) as T;

  const key = readKey(request);
  const reusable = mayReuse(request);
  const kept = reusable && !options.revalidateBootReuse ? keptBody(key) : undefined;
  if (kept) return kept.body as T;

  const ask = async () => {
    const keep = bodyKeeper(key, path);
    const body = await readBody(request);
    if (reusable) keep(body);
    return body;
  };
  const body = mayShare(options) ? (await shareBody(key, path, ask)).answer : await ask();
  refuseFormerEpoch(request);
  return body as T;
}

/**
 * Sends a write and gives the JSON of its answer. The body travels as JSON, a form as it is:
 * `apiSend('POST', '/v1/categories', { name })`.
 */
export const apiSend = <T = unknown>(
  method: WriteMethod,
  path: string,
  body?: object,
  options?: WriteOptions,
): Promise<T> => apiFetch<T>(path, writeRequest(method, body, options));

/** Gives the answer itself, its body unread. */
export async function apiFetchRaw(path: string, options: ApiRequest = {}): Promise<Response> {
  const request = prepareRequest(path, options);
  const ask = async () => (await send(request)).answer;
  const { answer, isLast } =
    isRead(request) && mayShare(options)
      ? await shareAnswer(readKey(request), path, ask)
      : { answer: await ask(), isLast: true };
  refuseFormerEpoch(request);
  // A body can be read once: each caller gets its own copy, the last one the original.
  return isLast ? answer : answer.clone();
}

/** For callers that need the status or the headers beside the body. */
export async function apiFetchWithResponse<T = unknown>(
  path: string,
  options: ApiRequest = {},
): Promise<{ body: T; res: Response }> {
  const request = prepareRequest(path, options);
  const { answer, readJson } = await send(request);
  const body = (await readJson()) as T;
  refuseFormerEpoch(request);
  return { body, res: answer };
}

const mayShare = ({ signal, sendWhileOffline, revalidateBootReuse }: ApiRequest) =>
  !signal && !sendWhileOffline && !revalidateBootReuse;

const mayReuse = ({ bearer, options }: PreparedRequest) =>
  bearer?.kind !== 'kitchen' && !options.sessionScoped && !options.signal && !options.sendWhileOffline;

const send = (request: PreparedRequest): Promise<Exchange> =>
  request.method === 'GET' ? exchange(request) : whileWriting(request.path, () => exchange(request));

async function readBody(request: PreparedRequest): Promise<unknown> {
  const key = tagKey(request);
  // Held here, so that it's still at hand for a 304 when the memo has been cleared meanwhile.
  const known = taggedBody(key);
  const { 'If-None-Match': _own, ...headers } = request.headers;
  const conditional = known ? { ...headers, 'If-None-Match': known.tag } : request.headers;
  let { answer, readJson } = await send({ ...request, headers: conditional });
  if (answer.status === 304 && !known) ({ answer, readJson } = await send({ ...request, headers }));

  if (answer.status === 304) return known?.body;
  const body = await readJson();
  const tag = answer.headers.get('ETag');
  if (tag) rememberBody(key, request.epoch, { tag, body });
  return body;
}

/** What was asked for under another business or person must not be shown or stored now. */
function refuseFormerEpoch({ path, method, epoch, options }: PreparedRequest): void {
  if (method !== 'GET' || options.sessionScoped || isCurrentCacheEpoch(epoch)) return;
  throw new ApiError(`api ${path}: ${CACHE_EPOCH_MOVED}`);
}
