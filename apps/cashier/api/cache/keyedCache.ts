import { createFileCache } from './fileCache';

export interface KeyedCacheOptions {
  name: string;
  /** Older answers are forgotten. */
  maxAgeMs: number;
  /** So many of the newest are kept, of each group if there are any. */
  maxEntries?: number;
  groupOf?: (key: string) => string;
}

export interface KeyedEntry<T> {
  savedAt: number;
  data: T;
}

type Entries<T> = Record<string, KeyedEntry<T>>;

const isRecord = (value: unknown): value is Record<string, never> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Answers to many different questions in one file, each with its own age. */
export function createKeyedCache<T>({
  name,
  maxAgeMs,
  maxEntries = Number.POSITIVE_INFINITY,
  groupOf = () => '',
}: KeyedCacheOptions) {
  const file = createFileCache<Entries<T>>({ name, field: 'entries', isPayload: isRecord });
  const isFresh = ({ savedAt }: KeyedEntry<T>) => Date.now() - savedAt <= maxAgeMs;
  return {
    hydrate: file.load,
    clear: file.clear,
    get(key: string): KeyedEntry<T> | undefined {
      const entry = file.peek()?.[key];
      return entry && isFresh(entry) ? entry : undefined;
    },
    /** In memory at once; nobody needs to wait for the file. */
    set(key: string, data: T): Promise<void> {
      const { [key]: _former, ...others } = file.peek() ?? {};
      const newestFirst = Object.entries(others)
        .filter(([, entry]) => isFresh(entry))
        .sort(([, a], [, b]) => b.savedAt - a.savedAt);
      const counts = new Map([[groupOf(key), 1]]);
      const kept = newestFirst.filter(([other]) => {
        const count = (counts.get(groupOf(other)) ?? 0) + 1;
        counts.set(groupOf(other), count);
        return count <= maxEntries;
      });
      return file.save(Object.fromEntries([[key, { savedAt: Date.now(), data }], ...kept]));
    },
    async remove(key: string): Promise<void> {
      const { [key]: former, ...others } = file.peek() ?? {};
      if (former) await file.save(others);
    },
    async removeGroup(group: string): Promise<void> {
      const entries = Object.entries(file.peek() ?? {});
      const others = entries.filter(([key]) => groupOf(key) !== group);
      if (others.length < entries.length) await file.save(Object.fromEntries(others));
    },
  };
}

/** One text for equal values, whatever the order of their fields. Missing fields count as absent. */
export function canonicalText(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(canonicalText).join(',')}]`;
  if (!isRecord(value)) return JSON.stringify(value) ?? 'null';
  const fields = Object.entries(value).filter(([, held]) => held !== undefined);
  const texts = fields
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([field, held]) => `${JSON.stringify(field)}:${canonicalText(held)}`);
  return `{${texts.join(',')}}`;
}
