import { cacheEpoch, isCurrentCacheEpoch } from '../cache/cacheEpoch';
import { canonicalText, createKeyedCache, type KeyedEntry } from '../cache/keyedCache';

const MONTH_MS = 31 * 86_400_000;

const groupOf = (key: string) => key.slice(0, key.indexOf(':'));

/** What reports said last, for places without a connection. Each entry says how old it is. */
const reports = createKeyedCache<unknown>({
  name: 'reports',
  maxAgeMs: MONTH_MS,
  maxEntries: 12,
  // Whoever looks at two dozen days of one report still has the others.
  groupOf,
});

/** Everything that an answer depends on, by the name of its report. */
export const reportKey = (id: string, params: object): string => `${id}:${canonicalText(params)}`;

export const hydrateReportCache = reports.hydrate;
/** Everything that a report has said, whatever it was asked. */
export const evictReport = (id: string): Promise<void> => reports.removeGroup(id);
export const readCachedReport = <T>(key: string) => reports.get(key) as KeyedEntry<T> | undefined;

/** `epoch` is that of the request: an answer for whoever has left since is dropped. */
export function cacheReport(key: string, data: unknown, epoch = cacheEpoch()): void {
  if (isCurrentCacheEpoch(epoch)) void reports.set(key, data);
}
