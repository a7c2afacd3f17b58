import type { PurchaseOrder } from '@meradin/wire/stock/purchasing';
import { useEffect, useRef, useState } from 'react';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { loadCachedInventoryLevels, refreshInventoryLevelsCache } from '../../api/stock/inventoryLevels';
import { refreshOpenOrders } from '../../api/stock/purchaseOrders';
import { outletToday } from '../outletDay';
import type { StockRow } from '../stockRows';
import { openProposals, proposeMissing } from './deliveries';

/**
 * Proposes what is short each time that somebody opens the list: by what this till knows, and once more when the server has
 * said how things stand. After that nothing changes under their fingers, whatever is sold meanwhile.
 */
export function useProposals(
  isOpen: boolean,
  rows: readonly StockRow[],
  orders: readonly PurchaseOrder[] | undefined,
): void {
  const outletId = useTillPairing()?.outletId ?? '';
  const [isTold, setTold] = useState(false);
  useEffect(() => {
    if (isOpen && outletId) openProposals(outletToday(outletId));
  }, [isOpen, outletId]);
  useEffect(() => {
    if (!isOpen || !outletId) return;
    let isHere = true;
    const stock = loadCachedInventoryLevels(outletId).then(() => refreshInventoryLevelsCache(outletId));
    void Promise.allSettled([stock, refreshOpenOrders(outletId)]).then(() => isHere && setTold(true));
    return () => {
      isHere = false;
      setTold(false);
    };
  }, [isOpen, outletId]);

  const proposed = useRef<'told' | 'known'>(undefined);
  useEffect(() => {
    if (!isOpen) proposed.current = undefined;
    const now = isTold ? 'told' : 'known';
    if (!isOpen || !orders || rows.length === 0 || proposed.current === now || proposed.current === 'told')
      return;
    proposed.current = now;
    proposeMissing(rows, orders);
  }, [isOpen, isTold, rows, orders]);
}
