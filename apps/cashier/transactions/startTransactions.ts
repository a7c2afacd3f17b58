import { outletUtcOffsetMin } from '../api/outlets';
import { preload } from '../api/preload';
import { listRecentOrdersAll } from '../api/recentOrders';
import { salesQuery } from './api/salesQuery';
import { txPeriodRange } from './api/txPeriod';

/** Once, when the program starts. */
export function startTransactions(): void {
  preload.refreshOutlet.push(readTodaysSales);
}

/** So that they are there at once, and also when the connection goes. */
export async function readTodaysSales(outletId: string): Promise<void> {
  const today = txPeriodRange('today', Date.now(), null, outletUtcOffsetMin(outletId));
  if (today) await listRecentOrdersAll(salesQuery(outletId, today));
}
