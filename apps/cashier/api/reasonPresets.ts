/*
 * Gives a component the line-cancel reasons out of a file cache: an effect loads and refreshes
 * that cache, and the store subscription hands over what it holds.
 */
import type { ReasonPreset, ReasonPresetList } from '@meradin/wire/reasonPresets';
import { useEffect, useSyncExternalStore } from 'react';
import { createFileCache } from './cache/fileCache';
import { apiFetch } from './http/client';

const cache = createFileCache<ReasonPreset[]>({ name: 'line-cancel-reasons', field: 'presets' });

const read = async () =>
  (await apiFetch<ReasonPresetList>('/v1/reason-presets?category=line_cancel')).presets;

/** The business's own reasons for cancelling a line, read again whenever they are shown. */
export function useLineCancelPresets(): readonly ReasonPreset[] | undefined {
  useEffect(() => {
    // The refresh starts only once the load has resolved.
    void cache.load().then(() => cache.refresh(read));
  }, []);
  return useSyncExternalStore(cache.subscribe, cache.peek, cache.peek);
}
