/*
 * Gives an outlet's settings for paying out cash from a shared cache, and renders again when they
 * change.
 */
import { useEffect, useSyncExternalStore } from 'react';
import {
  CASH_OUT_SETTINGS_UNKNOWN,
  type CashOutSettings,
  getCachedCashOutSettings,
  loadCachedCashOutSettings,
  refreshCashOutSettingsCache,
  subscribeCashOutSettings,
} from '../../api/shift/cashOutSettings';

export function useCashOutSettings(outletId: string): CashOutSettings {
  useEffect(() => {
    // Refreshed only after the cached copy has loaded, so the two cannot overtake each other.
    void loadCachedCashOutSettings(outletId).then(() => refreshCashOutSettingsCache(outletId));
  }, [outletId]);
  // The fallback is one constant: a new object at each read would make `useSyncExternalStore`
  // render without end.
  const read = () => getCachedCashOutSettings(outletId) ?? CASH_OUT_SETTINGS_UNKNOWN;
  return useSyncExternalStore(subscribeCashOutSettings, read);
}
