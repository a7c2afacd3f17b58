import { useEffect, useSyncExternalStore } from 'react';
import { followCustomers } from '../api/customers/followCustomers';
import { getPairing, subscribePairing } from '../api/device/pairing';
import { useOutboxDrainLoop } from '../api/outbox/useOutboxDrainLoop';
import { startTenantConfigResume } from '../api/outlet/tenantConfigResume';
import { preloadCashierData, preloadOutletScopedData } from '../api/preload';
import { startPromotionsRefresh } from '../api/promo/promotions';
import { onCatalogStreamSignal } from '../api/stream/streamSignals';
import { lifecycle } from '../platform/lifecycle';
import { registerPushToken } from './pushToken';

const PRELOAD_GAP_MS = 3000;

/** Runs beside the screens for as long as the device is a till: sends what waits and keeps its data fresh. */
export function TillLoops() {
  useOutboxDrainLoop(true);
  const outletId = useSyncExternalStore(subscribePairing, getPairing, getPairing)?.outletId;

  useEffect(followCustomers, []);
  useEffect(startPromotionsRefresh, []);

  useEffect(() => {
    void preloadCashierData();
    return startTenantConfigResume();
  }, []);

  useEffect(() => {
    if (!outletId) return;
    let loadedAt = 0;
    const load = () => {
      if (Date.now() - loadedAt < PRELOAD_GAP_MS) return;
      loadedAt = Date.now();
      void preloadOutletScopedData(outletId);
      void registerPushToken();
    };
    load();
    const ends = [
      lifecycle.onForeground(load),
      onCatalogStreamSignal('settings_changed', () => void preloadOutletScopedData(outletId)),
    ];
    return () => {
      for (const end of ends) end();
    };
  }, [outletId]);

  return null;
}
