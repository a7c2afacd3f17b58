import type { MembershipList, MembershipRow } from '@meradin/wire/membership/memberships';
import { createScopedFileCache } from '../cache/fileCache';
import { followCopy } from '../cache/followCopy';
import { apiFetch } from '../http/client';
import { subscribeAcked } from '../outbox/ids/memos';
import { onCatalogStreamSignal } from '../stream/streamSignals';

export interface MembershipsCache {
  rows: MembershipRow[];
  /** Up to which change of the business they are known. */
  seq: number;
  /** Once a day all are read anew: people's names change without their memberships. */
  readOn: string;
}

/** Lists of former versions held those of one outlet. */
const SCOPE = 'business';

/** What every till may know of members: they may come to each outlet. */
const cache = createScopedFileCache<MembershipsCache>({
  name: 'memberships',
  field: 'memberships',
  scopeKey: 'outletId',
  isPayload: (value): value is MembershipsCache => Array.isArray((value as MembershipsCache | null)?.rows),
  // Thousands of members, and one of them comes each minute.
  fileEveryMs: 10_000,
});

export const peekMemberships = cache.peek;
export const loadCachedMemberships = cache.load;
export const subscribeMemberships = cache.subscribe;

/** What this till has just sold, until the server's list has it. */
const isOwnWord = ({ seq }: MembershipRow) => seq < 0;

export const refreshMemberships = (outletId: string): Promise<void> =>
  cache.refresh(outletId, async () => {
    const known = cache.peek(outletId);
    const readOn = `${new Date().toISOString().slice(0, 10)} ${SCOPE}`;
    const since = known?.readOn === readOn ? known.seq : undefined;
    const query = new URLSearchParams({ outlet_id: outletId });
    if (since !== undefined) query.set('since', String(since));
    const { rows, seq } = await apiFetch<MembershipList>(`/v1/memberships?${query}`, {
      revalidateBootReuse: true,
    });
    if (!known || since === undefined) return { rows, seq, readOn };
    if (rows.length === 0 && !known.rows.some(isOwnWord)) return known;
    const changed = new Set(rows.map(({ id }) => id));
    const kept = known.rows.filter((row) => !isOwnWord(row) && !changed.has(row.id));
    return { rows: [...kept, ...rows], seq, readOn };
  });

/** Whoever has just paid walks to the door: what was sold counts before the server's list says so. */
export async function cacheSoldMemberships(outletId: string, sold: readonly MembershipRow[]): Promise<void> {
  await cache.edit(outletId, (known = { rows: [], seq: 0, readOn: '' }) => {
    return { ...known, rows: [...known.rows, ...sold] };
  });
  await refreshMemberships(outletId);
}

const EVERY_MS = 60_000;

/** Keeps the members of an outlet as they are on the server for as long as somebody looks at them. */
export const followMemberships = followCopy(cache, refreshMemberships, (read) => {
  const ticking = setInterval(read, EVERY_MS);
  return [() => clearInterval(ticking), onCatalogStreamSignal('members_changed', read), subscribeAcked(read)];
});

export async function searchMemberships(
  outletId: string,
  q: string,
  signal?: AbortSignal,
): Promise<MembershipRow[]> {
  const query = new URLSearchParams({ outlet_id: outletId, q });
  return (await apiFetch<{ rows: MembershipRow[] }>(`/v1/memberships/search?${query}`, { signal })).rows;
}
