import { createChannel } from '../../platform/createChannel';
import { files } from '../../platform/storage/files';
import { cacheEpoch, isCurrentCacheEpoch, persistCacheFile, removeCacheFile } from './cacheEpoch';
import { onCacheWipe } from './cacheWipe';
import { createQuestions } from './createQuestions';

export interface FileCacheOptions<T> {
  /** The file is "meradin-" + name + "-v1.json"; another format takes another name. */
  name: string;
  /** The field of the file that holds the resource. */
  field: string;
  /** A file that holds anything else is left alone. Arrays when not given. */
  isPayload?: (value: unknown) => value is T;
  /** Older copies are answered as absent. */
  maxAgeMs?: number;
  /** Writes the file no more often, for large lists that change all the time; what came last is written in the end. */
  fileEveryMs?: number;
}

export interface ScopedFileCacheOptions<T> extends FileCacheOptions<T> {
  /** What the files belong to; its id stands in their names and in this field. */
  scopeKey: 'outletId' | 'deviceId' | 'tenantId' | 'shiftId' | 'category' | 'customerId';
  /** A clear deletes the files of all scopes, not only of those that this run has seen. */
  clearsUnseen?: boolean;
}

/** What the server hasn't changed is written again no more often. */
const CONFIRM_MS = 3_600_000;

interface Copy<T> {
  payload: T;
  savedAt: number;
}

/**
 * A server resource kept on the device, one file for each scope: memory first, the file behind it, the server
 * behind that. Nothing here ever rejects; `undefined` means "not known".
 */
export interface ScopedFileCache<T> {
  /** The memory copy, for use while drawing. */
  peek: (scope: string) => T | undefined;
  savedAt: (scope: string) => number | undefined;
  load: (scope: string) => Promise<T | undefined>;
  /** In memory at once; resolves when the file is written too or could not be. */
  save: (scope: string, payload: T) => Promise<void>;
  /**
   * Changes what is known by then, as two answers may come at once; `undefined` leaves it. An answer of the server that is
   * on its way meanwhile is changed in the same way when it comes. In memory when it resolves, and at once if it was there.
   */
  edit: (scope: string, change: (known: T | undefined) => T | undefined) => Promise<void>;
  /** Saves what `read` gives unless another whole copy was saved or the caches were wiped meanwhile. */
  refresh: (scope: string, read: () => Promise<T>) => Promise<void>;
  clear: () => Promise<void>;
  /** The listener gets the scope that changed. Returns the function that ends the subscription. */
  subscribe: (listener: (scope: string) => void) => () => void;
}

export function createScopedFileCache<T>(options: ScopedFileCacheOptions<T>): ScopedFileCache<T> {
  return createCache(options);
}

/** The same for a resource of the whole business, without scopes. */
export function createFileCache<T>(options: FileCacheOptions<T>) {
  const cache = createCache<T>(options);
  return {
    peek: () => cache.peek(''),
    savedAt: () => cache.savedAt(''),
    load: () => cache.load(''),
    save: (payload: T) => cache.save('', payload),
    edit: (change: (known: T | undefined) => T | undefined) => cache.edit('', change),
    refresh: (read: () => Promise<T>) => cache.refresh('', read),
    clear: cache.clear,
    subscribe: (listener: () => void) => cache.subscribe(listener),
  };
}

function createCache<T>(
  options: FileCacheOptions<T> & Partial<ScopedFileCacheOptions<T>>,
): ScopedFileCache<T> {
  const { name, field, scopeKey, maxAgeMs = Number.POSITIVE_INFINITY, fileEveryMs = 0 } = options;
  const isPayload = options.isPayload ?? ((value: unknown): value is T => Array.isArray(value));
  const prefix = `meradin-${name}-v1`;
  const copies = new Map<string, Copy<T>>();
  const written = new Map<string, number>();
  const waiting = new Map<string, ReturnType<typeof setTimeout>>();
  const news = createChannel<string>(name);

  /** Counts everything that may teach something; each scope remembers the number of its newest knowledge. */
  let count = 0;
  let cleared = 0;
  const learnt = new Map<string, number>();
  const newest = (scope: string) => Math.max(cleared, learnt.get(scope) ?? 0);

  const questions = createQuestions<T>();

  const pathOf = (scope: string) => `${files.documentDirectory}${prefix}${scopeKey ? `-${scope}` : ''}.json`;

  function keep(scope: string, copy: Copy<T>, number: number) {
    copies.set(scope, copy);
    learnt.set(scope, number);
    news.emit(scope);
  }

  async function store(scope: string, payload: T, number: number) {
    keep(scope, { payload, savedAt: Date.now() }, number);
    const since = Math.abs(Date.now() - (written.get(scope) ?? 0));
    if (since >= fileEveryMs) return write(scope);
    if (waiting.has(scope)) return;
    waiting.set(
      scope,
      setTimeout(() => void write(scope), fileEveryMs - since),
    );
  }

  async function write(scope: string) {
    clearTimeout(waiting.get(scope));
    waiting.delete(scope);
    const copy = copies.get(scope);
    if (files.documentDirectory === null || !copy) return;
    const { payload, savedAt } = copy;
    written.set(scope, Date.now());
    const envelope = { savedAt, ...(scopeKey && { [scopeKey]: scope }), [field]: payload };
    await persistCacheFile(pathOf(scope), JSON.stringify(envelope)).catch(() => {});
  }

  function readEnvelope(scope: string, text: string): Copy<T> | undefined {
    const envelope = JSON.parse(text);
    if (typeof envelope !== 'object' || envelope === null) return undefined;
    const payload: unknown = envelope[field];
    if (!isPayload(payload) || (scopeKey && envelope[scopeKey] !== scope)) return undefined;
    return { payload, savedAt: Number(envelope.savedAt) || 0 };
  }

  const cache: ScopedFileCache<T> = {
    peek(scope) {
      const copy = copies.get(scope);
      return copy && Date.now() - copy.savedAt <= maxAgeMs ? copy.payload : undefined;
    },
    savedAt: (scope) => copies.get(scope)?.savedAt,

    async load(scope) {
      if (copies.has(scope) || files.documentDirectory === null) return cache.peek(scope);
      const before = newest(scope);
      const isUnknown = () => newest(scope) === before && !copies.has(scope);
      try {
        const text = await files.readText(pathOf(scope));
        const copy = text === null ? undefined : readEnvelope(scope, text);
        if (copy && isUnknown()) keep(scope, copy, before);
      } catch {
        if (isUnknown()) await removeCacheFile(pathOf(scope)).catch(() => {});
      }
      return cache.peek(scope);
    },

    save: (scope, payload) => store(scope, payload, ++count),

    async edit(scope, change) {
      if (!copies.has(scope)) await cache.load(scope);
      questions.change(scope, change);
      const payload = change(cache.peek(scope));
      // Whoever pressed a button doesn't wait for the file.
      if (payload !== undefined) void store(scope, payload, newest(scope));
    },

    async refresh(scope, read) {
      const asked = ++count;
      const epoch = cacheEpoch();
      try {
        const payload = await questions.ask(scope, read);
        if (asked <= newest(scope) || !isCurrentCacheEpoch(epoch)) return;
        // The client gives the very same object when the server says that nothing has changed.
        if (copies.get(scope)?.payload !== payload) return await store(scope, payload, asked);
        copies.set(scope, { payload, savedAt: Date.now() });
        learnt.set(scope, asked);
        // After a restart it counts as old as its file says.
        if (Date.now() - (written.get(scope) ?? 0) >= CONFIRM_MS) await write(scope);
      } catch {
        // What is known stays.
      }
    },

    async clear() {
      const seen = [...copies.keys()];
      cleared = ++count;
      copies.clear();
      written.clear();
      for (const scope of seen) news.emit(scope);
      if (files.documentDirectory === null) return;
      // All at once, before anything new is written.
      const removed = (scopeKey ? seen : ['']).map((scope) => removeCacheFile(pathOf(scope)));
      if (options.clearsUnseen) {
        const names = await files.list(files.documentDirectory).catch(() => []);
        const kept = new Set([...copies.keys()].map(pathOf));
        const paths = names
          .filter((file) => file.startsWith(`${prefix}-`))
          .map((file) => files.documentDirectory + file);
        removed.push(...paths.filter((path) => !kept.has(path)).map(removeCacheFile));
      }
      await Promise.allSettled(removed);
    },

    subscribe: news.subscribe,
  };
  onCacheWipe(cache.clear);
  return cache;
}
