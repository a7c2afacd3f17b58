import type { MarketplaceCount } from '@meradin/wire/marketplace/marketplaceOrders';
import { useEffect } from 'react';
import { loadCachedMkCount, refreshMkCount } from '../api/marketplace/marketplaceOrders';
import { peekBoolPref } from '../api/outlet/settingsPrefs';
import { playNewOrderSound } from '../shell/newOrderChime';
import { keepReading } from './keepReading';
import { getPackingDevice, shouldChime } from './packingDevice';
import { closePickList } from './pickList/PickListSheet';
import { useMarketplaceOutlet } from './useMarketplaceOutlet';

/** Keeps the number at the way to the online orders, and rings when there is more to do. */
export function OnlineOrderNews() {
  const outletId = useMarketplaceOutlet();
  // Whoever comes next begins anew.
  useEffect(() => closePickList, []);
  useEffect(() => {
    if (!outletId) return;
    let isHere = true;
    /** Of this run: what came while nobody was here is no news. */
    let before: MarketplaceCount | undefined;
    const look = async () => {
      const now = await refreshMkCount(outletId);
      if (!now || !isHere) return;
      const rings = shouldChime(before, now, getPackingDevice()) && peekBoolPref('notif.onlineOrder', true);
      before = now;
      if (rings) void playNewOrderSound();
    };
    void loadCachedMkCount(outletId).then(look);
    const end = keepReading(outletId, () => void look());
    return () => {
      isHere = false;
      end();
    };
  }, [outletId]);
  return null;
}
