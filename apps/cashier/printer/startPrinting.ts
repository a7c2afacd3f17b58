/*
 * Wires printing into the start of the till. Work that needs stored or fetched data is queued on
 * the preload lists to run later, while the print actions are handed to `receiptActions` at once.
 * Two subscriptions then react to changes: one in the printers, one in the pairing of the device.
 */
import { getPairing, subscribePairing } from '../api/device/pairing';
import { loadReceiptConfig, refreshReceiptConfig } from '../api/payment/receiptConfig';
import { preload } from '../api/preload';
import { receiptActions } from '../payment/receiptActions';
import { kickDrawer } from './kickDrawer';
import { initPaperWidth } from './paperWidth';
import { abandonJobsOfOthers, restorePrintJobs } from './queue';
import { getActivePrinter, subscribePrinterPairings } from './registry';
import { printReceipt } from './slips/printReceipt';

let endFollowing = () => {};

/** Not before the storage is open: whoever asks earlier finds no printer, and the till would stay without one. */
function followPrinter(): void {
  const tell = () =>
    receiptActions.set((actions) => ({ ...actions, hasPrinter: getActivePrinter() !== null }));
  // Ends the former subscription first, so a second run doesn't leave two listeners.
  endFollowing();
  endFollowing = subscribePrinterPairings(tell);
  // Told once right away, without waiting for a pairing to change.
  tell();
}

/** Once, when the program starts. */
export function startPrinting(): void {
  preload.settings.push(initPaperWidth, restorePrintJobs, followPrinter);
  preload.hydrate.push(loadReceiptConfig);
  preload.refreshOutlet.push(refreshReceiptConfig);
  subscribePairing(() => {
    const pairing = getPairing();
    // Without a pairing there is no outlet to compare with, so no job is dropped.
    if (pairing) abandonJobsOfOthers(pairing.outletId);
  });
  receiptActions.set((actions) => ({ ...actions, kickDrawer, printReceipt }));
}
