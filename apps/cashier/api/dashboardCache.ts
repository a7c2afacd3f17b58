import { canonicalText, createKeyedCache, type KeyedEntry } from './cache/keyedCache';

/** The owner's figures as they last were, for when the server can't be reached for a moment. */
const answers = createKeyedCache<unknown>({ name: 'dashboard-cache', maxAgeMs: 900_000 });

const keyOf = (kind: string, params: unknown) => `${kind}:${canonicalText(params)}`;

export const hydrateDashboardCache = answers.hydrate;
export const clearDashboardCache = answers.clear;
export const cacheDashboardEntry = (kind: string, params: unknown, data: unknown) =>
  answers.set(keyOf(kind, params), data);
export const getCachedDashboardEntryMeta = (kind: string, params: unknown): KeyedEntry<unknown> | undefined =>
  answers.get(keyOf(kind, params));
export const getCachedDashboardEntry = (kind: string, params: unknown): unknown =>
  getCachedDashboardEntryMeta(kind, params)?.data;
