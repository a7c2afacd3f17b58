/** What a screen remembers of its latest request. */
export interface FetchRecord {
  status: 'loading' | 'ok' | 'error';
  /**
   * Set just by a failure that carried a numeric status; null while loading, after a success and
   * for failures such as a timeout.
   */
  http: number | null;
  code: string | null;
  /** Of the last success, in milliseconds. */
  at: number | null;
}

/** How a screen with data from the server presents itself. */
export type LoadState =
  | { kind: 'loading' }
  | { kind: 'data'; updating: boolean; offline: boolean; refreshFailed: boolean; empty: boolean }
  | { kind: 'offlineNone' }
  | { kind: 'error'; busy: boolean }
  | { kind: 'forbidden' };

export const LOADING_FETCH: FetchRecord = { status: 'loading', http: null, code: null, at: null };

export const startFetch = (previous: FetchRecord): FetchRecord => ({ ...LOADING_FETCH, at: previous.at });

export const okFetch = (at = Date.now()): FetchRecord => ({ status: 'ok', http: null, code: null, at });

interface Failure {
  status?: unknown;
  code?: unknown;
  body?: { error?: unknown } | null;
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : null);

/**
 * Accepts whatever was thrown: null and undefined are read as an empty object, and fields of the
 * wrong type become null. The server's own reason goes first, so `code: 'local'` with `body.error:
 * 'taken'` gives 'taken'.
 */
export function failedFetch(error: unknown): FetchRecord {
  const { status, code, body } = (error ?? {}) as Failure;
  return {
    status: 'error',
    http: typeof status === 'number' ? status : null,
    code: textOf(body?.error) ?? textOf(code),
    at: null,
  };
}

export interface LoadFacts {
  status: FetchRecord['status'];
  httpStatus: number | null;
  errorCode: string | null;
  hasData: boolean;
  isEmpty: boolean;
  online: boolean;
}

export function loadState({ status, httpStatus, errorCode, hasData, isEmpty, online }: LoadFacts): LoadState {
  const failed = status === 'error';
  // Whoever lost the right to see data must not go on seeing the saved copy.
  if (failed && httpStatus === 403) return { kind: 'forbidden' };
  // Data on hand outlives a failed refresh, which is told by a flag. Offline, both `updating` and
  // `refreshFailed` stay false.
  if (hasData) {
    return {
      kind: 'data',
      updating: status === 'loading' && online,
      offline: !online,
      refreshFailed: failed && online,
      empty: isEmpty,
    };
  }
  if (!online) return { kind: 'offlineNone' };
  // Includes 'ok' without data, so that a finished request with nothing to show yet is not taken
  // for an empty list.
  if (!failed) return { kind: 'loading' };
  // Tells a server that cannot answer just now from other failures: 429 gives true, 500 gives
  // false.
  const busy = httpStatus === 503 || httpStatus === 429 || errorCode === 'tenant_resolve_unavailable';
  return { kind: 'error', busy };
}

export const hasLoadedData = (state: LoadState) => state.kind === 'data';
export const loadedEmpty = (state: LoadState) => state.kind === 'data' && state.empty;
