import { apiFetch, apiSend } from '../http/client';
import { onCatalogStreamSignal } from '../stream/streamSignals';
import { createScopedFileCache } from './fileCache';
import { followCopy } from './followCopy';

/**
 * How each outlet wants something handled, such as its "member-settings". The till keeps to them without a connection, too.
 * `isWhole` knows the copy of a former version by what it lacks; `name` is that of the file in which tills have it.
 */
export function createSettings<Settings extends object, Change extends object>(
  resource: string,
  isWhole: (settings: Partial<Settings>) => boolean,
  name = resource,
) {
  const cache = createScopedFileCache<Settings>({
    name,
    field: 'settings',
    scopeKey: 'outletId',
    isPayload: (value): value is Settings => typeof value === 'object' && value !== null && isWhole(value),
  });
  const pathOf = (outletId: string) => `/v1/outlets/${encodeURIComponent(outletId)}/${resource}`;
  const fetch = (outletId: string): Promise<Settings> => apiFetch(pathOf(outletId));
  const refresh = async (outletId: string): Promise<void> => {
    await cache.load(outletId);
    await cache.refresh(outletId, () => fetch(outletId));
  };
  return {
    peek: cache.peek,
    subscribe: cache.subscribe,
    fetch,
    refresh,
    async patch(outletId: string, change: Change): Promise<Settings> {
      const saved = await apiSend<Settings>('PATCH', pathOf(outletId), change);
      void cache.save(outletId, saved);
      return saved;
    },
    follow: followCopy(cache, refresh, (read) => [onCatalogStreamSignal('settings_changed', read)]),
  };
}
