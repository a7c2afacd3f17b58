/*
 * Keeps a copy of the customers' packages for an outlet and sends the changes that staff make to
 * single packages. A read asks only for what changed after the copy's seq and merges it in; the
 * first read of a UTC day fetches everything. Sessions used by a sale are taken off the copy
 * first, and its seq is set back so that the read that follows fetches those lots again. The other
 * writes leave the copy alone, and a later read brings them in.
 */
import type {
  CustomerPackages,
  LotAnswer,
  LotRefund,
  OpeningLot,
  PackagesSync,
  PaketAttentionItem,
  PaketLot,
  PaketSettings,
  PaketSettingsChange,
} from '@meradin/wire/packs/packages';
import { createSettings } from '../cache/createSettings';
import { createScopedFileCache } from '../cache/fileCache';
import { followCopy } from '../cache/followCopy';
import { apiFetch, apiSend } from '../http/client';
import { subscribeAcked } from '../outbox/ids/memos';
import { noteCashReturned } from '../shift/shiftReports';
import { onCatalogStreamSignal } from '../stream/streamSignals';

export interface LotsCache {
  lots: PaketLot[];
  /** Up to which change of the business they are known. */
  seq: number;
  /** Once a day all are read anew: people's names change without their packages. */
  readOn: string;
}

/** Lists of former versions held those of one outlet. */
const SCOPE = 'business';

const cache = createScopedFileCache<LotsCache>({
  name: 'customer-packages',
  field: 'packages',
  scopeKey: 'outletId',
  // Only the list is checked. A copy without readOn passes too, but it can't match today's mark
  // and is read anew as a whole.
  isPayload: (value): value is LotsCache => Array.isArray((value as LotsCache | null)?.lots),
  fileEveryMs: 10_000,
});

export const peekPackages = cache.peek;
export const subscribePackages = cache.subscribe;

export const refreshPackages = (outletId: string): Promise<void> =>
  cache.refresh(outletId, async () => {
    const known = cache.peek(outletId);
    // The day is that of UTC, so at UTC+7 the full read falls due at 07:00. The scope is part of
    // the mark, so a copy that was marked without it doesn't match and is replaced.
    const readOn = `${new Date().toISOString().slice(0, 10)} ${SCOPE}`;
    const since = known?.readOn === readOn ? known.seq : 0;
    const query = new URLSearchParams({ outlet: outletId, since: String(since) });
    const { lots, seq } = await apiFetch<PackagesSync>(`/v1/packages/sync?${query}`, {
      revalidateBootReuse: true,
    });
    if (!known || since === 0) return { lots, seq, readOn };
    // Nothing has changed since, so the copy stays as it is, with its seq.
    if (lots.length === 0) return known;
    const changed = new Set(lots.map(({ lot_id }) => lot_id));
    // A changed lot replaces its old entry and moves to the end: A, B, C with an answer of B gives
    // A, C, B. Without the filter B would be in the list twice.
    return { lots: [...known.lots.filter(({ lot_id }) => !changed.has(lot_id)), ...lots], seq, readOn };
  });

const EVERY_MS = 60_000;

/**
 * Reads once a minute, and sooner when members change or subscribeAcked reports. The interval has
 * to be cleared at the end, or it would go on reading.
 */
export const followPackages = followCopy(cache, refreshPackages, (read) => {
  const ticking = setInterval(read, EVERY_MS);
  return [() => clearInterval(ticking), onCatalogStreamSignal('members_changed', read), subscribeAcked(read)];
});

export const fetchCustomerPackages = (customerId: string): Promise<CustomerPackages> =>
  apiFetch(`/v1/customers/${encodeURIComponent(customerId)}/packages`);

export const fetchPackagesAttention = async (outletId: string): Promise<PaketAttentionItem[]> =>
  (
    await apiFetch<{ items: PaketAttentionItem[] }>(
      `/v1/packages/attention?outlet=${encodeURIComponent(outletId)}`,
    )
  ).items;

interface Once {
  client_event_id: string;
}
/**
 * The path is used as it comes, so callers encode the ids in it, as ofLot does.
 */
const post = <T>(path: string, body: Once, approval?: string): Promise<T> =>
  apiSend<T>('POST', `/v1/packages/${path}`, body, { approval });
const ofLot = (lotId: string, action: string) => `${encodeURIComponent(lotId)}/${action}`;

/** `approval` is the token of a manager, for whoever may not do it alone. */
export const extendPackage = (
  lotId: string,
  body: Once & { expires_at: string; reason: string },
  approval?: string,
) => post<LotAnswer>(ofLot(lotId, 'extend'), body, approval);
export async function refundPackage(
  lotId: string,
  body: Once & { device_id?: string; reason: string },
  approval?: string,
): Promise<LotRefund> {
  // Cash is noted only after the server's answer, with the sum that it names. A refusal rejects
  // here, and then nothing is noted.
  const given = await post<LotRefund>(ofLot(lotId, 'refund'), body, approval);
  noteCashReturned(given.cash_hand_over_minor);
  return given;
}
export const transferPackage = (
  lotId: string,
  body: Once & { to_customer_id: string; reason: string },
  approval?: string,
) => post<LotAnswer>(ofLot(lotId, 'transfer'), body, approval);
/** One that was brought along by mistake. */
export const removePackage = (lotId: string, body: Once, approval?: string) =>
  post<LotAnswer>(ofLot(lotId, 'remove'), body, approval);
/** One that somebody had before this till. */
export const recordOpeningPackage = (body: OpeningLot, approval?: string) =>
  post<LotAnswer>('opening', body, approval);
export const setPackageOwner = (lotId: string, body: Once & { customer_id: string }) =>
  post<LotAnswer>(ofLot(lotId, 'owner'), body);
export const resolveOverdraw = (id: string, body: Once & { reason: string }, approval?: string) =>
  post<void>(`overdraws/${encodeURIComponent(id)}/resolve`, body, approval);

const settings = createSettings<PaketSettings, PaketSettingsChange>(
  'paket-settings',
  ({ customer_required }) => typeof customer_required === 'boolean',
);
export const peekPaketSettings = settings.peek;
export const fetchPaketSettings = settings.fetch;
export const refreshPaketSettings = settings.refresh;
export const patchPaketSettings = settings.patch;

/** What a sale has used is gone before the server's list says so. */
export async function cacheUsedSessions(
  outletId: string,
  used: readonly { lotId: string; itemId: string }[],
): Promise<void> {
  await cache.edit(outletId, (known) => {
    // Without a copy or without uses there is nothing to take off; the read below runs all the
    // same.
    if (!known || used.length === 0) return undefined;
    // Each entry stands for one session: the same lot and item twice takes 10 down to 8, while the
    // lot's other items lose 0.
    const countOf = (lotId: string, itemId: string) =>
      used.filter((each) => each.lotId === lotId && each.itemId === itemId).length;
    const lots = known.lots.map((lot) =>
      used.some(({ lotId }) => lotId === lot.lot_id)
        ? {
            ...lot,
            contents: lot.contents.map((content) => ({
              ...content,
              sessions_left: content.sessions_left - countOf(lot.lot_id, content.content_item_id),
            })),
          }
        : lot,
    );
    // The list may have known it already: these are read once more, whatever it says.
    const unsure = known.lots.filter(({ lot_id }) => used.some(({ lotId }) => lotId === lot_id));
    // Goes back to just before the earliest of the used lots. With the copy at 40 and a used lot
    // at 35, the next read asks for changes since 34 and gets that lot again. Left at 40, a use
    // that the list knew already would stay taken off twice. A lot at 1 gives 0, which reads
    // everything.
    const seq = Math.min(known.seq, ...unsure.map((lot) => lot.seq - 1));
    return { ...known, lots, seq };
  });
  // Has to follow the edit, since it starts from the seq that was lowered there.
  await refreshPackages(outletId);
}
