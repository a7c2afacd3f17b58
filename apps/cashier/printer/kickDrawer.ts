import { currentLang, translate } from '../i18n/translate';
import { createChannel } from '../platform/createChannel';
import { cashDrawerKick, concat, init } from './escpos';
import type { PrintRequest } from './printJob';
import { enqueuePrint, receiptStillPrinting } from './queue';
import { getActivePrinter } from './registry';

const stuck = createChannel('drawer');
/** Hears that the drawer stays shut although its printer should have opened it. */
export const subscribeDrawerStuck = stuck.subscribe;

/** Connector pin 2, where nearly every drawer listens. */
function pulse(): Pick<PrintRequest, 'kind' | 'label' | 'payload' | 'volatile'> {
  return {
    kind: 'receipt',
    label: translate('printer.job.drawer', currentLang() ?? 'ID'),
    payload: concat(init(), cashDrawerKick(2)),
    volatile: true,
  };
}

/** Opens the drawer at the cashier's printer, now or not at all. A payment opens it once. */
export function kickDrawer(paymentId: string): void {
  if (!getActivePrinter()) return;
  const orderKey = `drawer:${paymentId}`;
  if (receiptStillPrinting(orderKey)) return;
  enqueuePrint({ ...pulse(), orderKey, onFailed: () => stuck.emit() });
}

/** Without a payment, to see whether it opens. Rejects with what the printer said. */
export const tryDrawer = () =>
  new Promise<void>((resolve, reject) => {
    enqueuePrint({ ...pulse(), onDone: resolve, onFailed: (error) => reject(new Error(error)) });
  });
