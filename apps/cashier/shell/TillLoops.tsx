import { useEffect } from 'react';
import { followCustomers } from '../api/customers/followCustomers';
import { isOfflineConfirmed } from '../api/online/onlineStatus';
import { subscribeReconnect } from '../api/online/reconnect';
import { useOutboxDrainLoop } from '../api/outbox/useOutboxDrainLoop';
import { startTenantConfigResume } from '../api/outlet/tenantConfigResume';
import { getTillOutlet, useTillPairing } from '../api/outlet/useTillOutlet';
import {
  hasConsumedBootSnapshot,
  preloadCashierData,
  preloadOutletScopedData,
  refreshBusinessData,
} from '../api/preload';
import { startPromotionsRefresh } from '../api/promo/promotions';
import { onCatalogStreamSignal } from '../api/stream/streamSignals';
import { allOf } from '../platform/allOf';
import { lifecycle } from '../platform/lifecycle';
import { registerPushToken } from './pushToken';

const PRELOAD_GAP_MS = 3000;
const ASK_AGAIN_MS = 3500;

/** Runs beside the screens for as long as the device is a till: sends what waits and keeps its data fresh. */
export function TillLoops() {
  useOutboxDrainLoop(true);
  const outletId = useTillPairing()?.outletId;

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
    const loadAll = () => {
      load();
      void refreshBusinessData();
    };
    load();
    // A new till has nothing to fall back on, and can't take money before it knows its outlet. A gap in the connection
    // that is too short to count as one has swallowed what it asked for.
    let ticks = 0;
    const asking = setInterval(() => {
      if (getTillOutlet() && hasConsumedBootSnapshot()) return clearInterval(asking);
      ticks++;
      // Each time after twice as long: it may work for an outlet that is gone.
      if (Number.isInteger(Math.log2(ticks)) && !isOfflineConfirmed()) loadAll();
    }, ASK_AGAIN_MS);
    const ends = [
      () => clearInterval(asking),
      lifecycle.onForeground(load),
      subscribeReconnect(loadAll),
      onCatalogStreamSignal('settings_changed', () => void preloadOutletScopedData(outletId)),
    ];
    return allOf(ends);
  }, [outletId]);

  return null;
}
