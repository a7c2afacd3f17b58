import { loadReceiptConfig, refreshReceiptConfig } from '../api/payment/receiptConfig';
import { preload } from '../api/preload';
import { receiptActions } from '../payment/receiptActions';
import { kickDrawer } from './kickDrawer';
import { initPaperWidth } from './paperWidth';
import { restorePrintJobs } from './queue';
import { getActivePrinter, subscribePrinterPairings } from './registry';
import { printReceipt } from './slips/printReceipt';

/** Once, when the program starts. */
export function startPrinting(): void {
  preload.settings.push(initPaperWidth, restorePrintJobs);
  preload.hydrate.push(loadReceiptConfig);
  preload.refreshOutlet.push(refreshReceiptConfig);
  const tellPrinter = () =>
    receiptActions.set((actions) => ({ ...actions, hasPrinter: getActivePrinter() !== null }));
  receiptActions.set((actions) => ({ ...actions, kickDrawer, printReceipt }));
  tellPrinter();
  subscribePrinterPairings(tellPrinter);
}
