import { cacheEpoch } from '../cache/cacheEpoch';
import { getActiveTenant } from '../storage/activeTenant';
import { tillReport } from './tillReport';
import { type Bearer, type BearerNeeds, chooseBearer, getKitchenTenant } from './tokens';

/** No answer depends on it. */
const TILL_HEADER = 'X-Till';

export interface ApiRequest extends BearerNeeds {
  /** GET when missing. */
  method?: string;
  headers?: Record<string, string>;
  /** JSON text, or a form for uploads. */
  body?: string | FormData;
  signal?: AbortSignal;
  /** For the few requests that the server needs longer for than `DEFAULT_API_TIMEOUT_MS`. */
  timeoutMs?: number;
  /** Only makes sense on a paired kitchen display. */
  kitchenScoped?: boolean;
  /** Asks the server although a start-up read has just been answered. */
  revalidateBootReuse?: boolean;
  /** Is sent even when offline is confirmed, to find out whether that still holds. */
  sendWhileOffline?: boolean;
}

/** What a write may ask for beside its body. */
export interface WriteOptions extends Omit<ApiRequest, 'method' | 'body'> {
  /** The token of a manager who has approved it. */
  approval?: string | null;
}

export type WriteMethod = 'POST' | 'PUT' | 'PATCH' | 'DELETE';

/** A write as a request, for whoever doesn't send it with `apiSend`. */
export function writeRequest(
  method: WriteMethod,
  body?: object,
  { approval, headers, ...options }: WriteOptions = {},
): ApiRequest & { method: WriteMethod } {
  const isForm = body instanceof FormData;
  return {
    ...options,
    method,
    headers: {
      ...(body && !isForm && { 'Content-Type': 'application/json' }),
      ...(approval && { 'X-Manager-Override': `Bearer ${approval}` }),
      ...headers,
    },
    ...(body && { body: isForm ? body : JSON.stringify(body) }),
  };
}

export interface PreparedRequest {
  path: string;
  method: string;
  options: ApiRequest;
  bearer: Bearer | null;
  /** The business that the answer will be about. */
  tenantId: string | null;
  headers: Record<string, string>;
  /** The cache epoch it was made in: its answer is of no use in a later one. */
  epoch: number;
}

export function prepareRequest(path: string, options: ApiRequest): PreparedRequest {
  const bearer = chooseBearer(options);
  const ownTenant = bearer?.kind === 'kitchen' ? getKitchenTenant() : getActiveTenant();
  const tenantId = options.headers?.['X-Tenant-ID'] ?? ownTenant;
  const headers = { ...options.headers };
  if (bearer) headers.Authorization = `Bearer ${bearer.token}`;
  if (tenantId) headers['X-Tenant-ID'] = tenantId;
  const till = tillReport();
  if (till) headers[TILL_HEADER] = till;
  return {
    path,
    method: options.method?.toUpperCase() ?? 'GET',
    options,
    bearer,
    tenantId,
    headers,
    epoch: cacheEpoch(),
  };
}

export const isRead = ({ method, options }: PreparedRequest) => method === 'GET' && !options.body;

/**
 * Equal keys, equal answers. Everything that is sent belongs to it: one account may have two businesses,
 * and two cashiers may follow each other within seconds.
 */
export const readKey = (request: PreparedRequest) => keyOf(request, [TILL_HEADER]);

/**
 * For the tag of an answer. Each PIN brings a new bearer, also to whoever had the list before; the server's tag is that of
 * one person, so nobody else hears that nothing has changed.
 */
export const tagKey = (request: PreparedRequest) => keyOf(request, [TILL_HEADER, 'Authorization']);

const keyOf = ({ epoch, path, headers }: PreparedRequest, without: readonly string[]) =>
  JSON.stringify([
    epoch,
    path,
    Object.entries(headers)
      .filter(([name]) => !without.includes(name))
      .sort(),
  ]);
