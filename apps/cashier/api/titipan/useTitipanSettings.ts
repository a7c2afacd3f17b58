import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useEffect, useSyncExternalStore } from 'react';
import {
  loadTitipanSettings,
  peekTitipanSettings,
  refreshTitipanSettings,
  subscribeTitipanSettings,
} from './titipanSettings';

/** How the outlet handles drop-offs and preorders; null until it is known. */
export function useTitipanSettings(outletId: string | undefined): TitipanSettings | null {
  useEffect(() => {
    if (outletId) void loadTitipanSettings(outletId).then(() => refreshTitipanSettings(outletId));
  }, [outletId]);
  const read = () => (outletId ? peekTitipanSettings(outletId) : null);
  return useSyncExternalStore(subscribeTitipanSettings, read, read);
}
