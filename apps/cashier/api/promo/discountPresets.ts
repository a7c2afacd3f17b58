import type {
  DiscountPreset,
  DiscountPresetList,
  NewDiscountPreset,
} from '@meradin/wire/promo/discountPresets';
import { useEffect, useSyncExternalStore } from 'react';
import { createFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';

const cache = createFileCache<DiscountPreset[]>({ name: 'discount-presets', field: 'presets' });

export const hydrateDiscountPresetsCache = cache.load;
export const getCachedDiscountPresets = (): readonly DiscountPreset[] | null => cache.peek() ?? null;

/** Never fails: what is known stays. */
export const refreshDiscountPresets = (): Promise<void> =>
  cache.refresh(async () => {
    const { discount_presets } = await apiFetch<DiscountPresetList>('/v1/discount-presets');
    return discount_presets
      .filter(({ archived_at }) => !archived_at)
      .sort((a, b) => a.sort_order - b.sort_order);
  });

/** Discounts that the business gives often, as the device knows them and then as the server does. */
export function useDiscountPresets(): readonly DiscountPreset[] | null {
  useEffect(() => void refreshDiscountPresets(), []);
  return useSyncExternalStore(cache.subscribe, getCachedDiscountPresets);
}

const pathOf = (id: string) => `/v1/discount-presets/${encodeURIComponent(id)}`;

/** Once the server has taken a change, the device learns it too. */
async function changing<Answer>(write: Promise<Answer>): Promise<Answer> {
  const answer = await write;
  await refreshDiscountPresets();
  return answer;
}

export const createDiscountPreset = (preset: NewDiscountPreset): Promise<DiscountPreset> =>
  changing(apiSend('POST', '/v1/discount-presets', preset));
export const patchDiscountPreset = (id: string, change: NewDiscountPreset) =>
  changing(apiSend('PATCH', pathOf(id), change));
/** Brings the second before the first. */
export const swapDiscountPresets = (first: DiscountPreset, second: DiscountPreset) =>
  changing(
    (async () => {
      await apiSend('PATCH', pathOf(second.id), { sort_order: first.sort_order });
      // Two that were made at once may have the same place.
      const after = Math.max(second.sort_order, first.sort_order + 1);
      await apiSend('PATCH', pathOf(first.id), { sort_order: after });
    })(),
  );
export const archiveDiscountPreset = (id: string) => changing(apiSend('DELETE', pathOf(id)));
