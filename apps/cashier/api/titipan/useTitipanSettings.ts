import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useEffect, useSyncExternalStore } from 'react';
import { followTitipanSettings, peekTitipanSettings, subscribeTitipanSettings } from './titipanSettings';

/** How the outlet handles drop-offs and preorders; null until it is known. */
export function useTitipanSettings(outletId: string | undefined): TitipanSettings | null {
  useEffect(() => (outletId ? followTitipanSettings(outletId) : undefined), [outletId]);
  const read = () => (outletId ? peekTitipanSettings(outletId) : null);
  return useSyncExternalStore(subscribeTitipanSettings, read);
}
