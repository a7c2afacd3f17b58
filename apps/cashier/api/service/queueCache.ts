/*
 * Keeps the queue of each outlet on the device, and lets one answered entry be put into it between
 * two full reads.
 */
import type { QueueEntry, QueueView } from '@meradin/wire/service/serviceQueue';
import { createScopedFileCache } from '../cache/fileCache';

export const queueCache = createScopedFileCache<QueueView>({
  name: 'service-queue',
  field: 'view',
  scopeKey: 'outletId',
  isPayload: (value): value is QueueView => Array.isArray((value as QueueView | null)?.entries),
});

/** Shows an answer before the whole queue is read again. */
export function keepEntry(outletId: string, entry: QueueEntry): void {
  void queueCache.edit(outletId, (view) => {
    if (!view) return undefined;
    const isKnown = view.entries.some(({ id }) => id === entry.id);
    // A known entry keeps its place. A new one goes last, and only if it belongs to the day shown:
    // one of 19 March isn't added to a view of 20 March. An entry leaves stale_open unless its
    // status is 'called'.
    return {
      ...view,
      entries: isKnown
        ? view.entries.map((each) => (each.id === entry.id ? entry : each))
        : [...view.entries, ...(entry.business_date === view.business_date ? [entry] : [])],
      stale_open: view.stale_open.filter(({ id }) => id !== entry.id || entry.status === 'called'),
    };
  });
}
