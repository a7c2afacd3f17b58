import { callWaiterAtTable } from '../api/guests/waiterCalls';
import type { CallReason } from '../menuBook/messages';
import { playNewOrderSound } from '../shell/newOrderChime';
import { readMejaPrefs } from '../tables/mejaPrefs';
import { type TableRun, tableRun } from './run';

/** Guests who hold the till ask for somebody. Where no other till has heard it, this one rings itself, or nobody comes. */
export async function callFromTable(run: TableRun, reason: CallReason) {
  // They may have moved since they got the device.
  const { outletId, table } = tableRun.get() ?? run;
  const { notified_devices: devices, retry_after_s: retryAfterS } = await callWaiterAtTable(table.id, reason);
  if (devices === 0) {
    if (!readMejaPrefs(outletId).ringWhenAlone) throw new Error('no till has heard the guests');
    await playNewOrderSound({ force: true, evenWhileGuest: true });
  }
  return { devices, retryAfterS };
}
