import { useEffect } from 'react';
import { createCoalescer } from '../../api/async';
import { subscribeAcked } from '../../api/outbox/ids/memos';
import { getTillOutlet, useTillPairing } from '../../api/outlet/useTillOutlet';
import { refreshInventoryLevelsCache } from '../../api/stock/inventoryLevels';
import { useOrderStream } from '../../api/stream/stream';

/** Sales in a row, or a queue that is sent, count as one. */
const POST_SALE_REFRESH_MS = 1_000;
const STOCK_WINDOW_MS = 15_000;

const readStock = () => {
  const outlet = getTillOutlet();
  if (outlet) void refreshInventoryLevelsCache(outlet.id);
};
const refreshStockSoon = createCoalescer(readStock, STOCK_WINDOW_MS);

let timer: ReturnType<typeof setTimeout> | undefined;

/** What is left of each item is read again. */
export function refreshAfterSale(): void {
  clearTimeout(timer);
  timer = setTimeout(readStock, POST_SALE_REFRESH_MS);
}

/** Follows also the sales of other tills, and those that were sent later. */
export function usePostSaleRefresh(): void {
  useEffect(() => subscribeAcked(refreshAfterSale), []);
  useOrderStream(useTillPairing()?.outletId ?? null, refreshStockSoon.trigger);
}
