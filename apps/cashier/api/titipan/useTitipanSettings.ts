import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useEffect, useState } from 'react';
import { loadCachedTitipanSettings, peekTitipanSettings, refreshTitipanSettings } from './titipanSettings';

/** How the outlet handles drop-offs and preorders; null until it is known. */
export function useTitipanSettings(outletId: string | undefined): TitipanSettings | null {
  const [settings, set] = useState(() => (outletId ? peekTitipanSettings(outletId) : null));
  useEffect(() => {
    if (!outletId) return;
    let isGone = false;
    const take = (found: TitipanSettings | null) => !isGone && found && set(found);
    void loadCachedTitipanSettings(outletId).then(take);
    refreshTitipanSettings(outletId).then(take, () => undefined);
    return () => {
      isGone = true;
    };
  }, [outletId]);
  return settings;
}
