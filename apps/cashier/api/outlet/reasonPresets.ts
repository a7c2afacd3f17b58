/*
 * Keeps the reason presets in a cache scoped by category, and gives screens a hook that follows
 * it. Adding and removing change the server first and then read the whole category again, so the
 * list isn't patched by hand here.
 */
import type {
  NewReasonPreset,
  ReasonCategory,
  ReasonPreset,
  ReasonPresetList,
} from '@meradin/wire/outlet/reasonPresets';
import { useEffect, useSyncExternalStore } from 'react';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch, apiSend } from '../http/client';

const cache = createScopedFileCache<ReasonPreset[]>({
  name: 'reason-presets',
  field: 'presets',
  scopeKey: 'category',
});

export const fetchReasonPresets = async (category: ReasonCategory): Promise<ReasonPreset[]> =>
  (await apiFetch<ReasonPresetList>(`/v1/reason-presets?category=${category}`)).presets;

const refresh = (category: ReasonCategory) => cache.refresh(category, () => fetchReasonPresets(category));

export async function addReasonPreset(preset: NewReasonPreset): Promise<void> {
  await apiSend('POST', '/v1/reason-presets', preset);
  // Reached only once the server has taken the preset: when the POST fails, the error goes to the
  // caller and the cached list isn't read again.
  await refresh(preset.category);
}

export async function removeReasonPreset({ id, category }: ReasonPreset): Promise<void> {
  await apiSend('DELETE', `/v1/reason-presets/${encodeURIComponent(id)}`);
  await refresh(category);
}

/** The business's own reasons, read again whenever they are shown. Null asks for none. */
export function useReasonPresets(category: ReasonCategory | null): readonly ReasonPreset[] | undefined {
  useEffect(() => {
    // The refresh starts after the load has ended, so a stored list can show while the server is
    // being asked.
    if (category) void cache.load(category).then(() => refresh(category));
  }, [category]);
  return useSyncExternalStore(cache.subscribe, () => (category ? cache.peek(category) : undefined));
}
