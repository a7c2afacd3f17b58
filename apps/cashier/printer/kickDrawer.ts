import { currentLang, translate } from '../i18n/translate';
import { cashDrawerKick, concat, init } from './escpos';
import { enqueuePrint, receiptStillPrinting } from './queue';

/** Opens the drawer at the cashier's printer, now or not at all. A payment opens it once. */
export function kickDrawer(paymentId: string): void {
  const orderKey = `drawer:${paymentId}`;
  if (receiptStillPrinting(orderKey)) return;
  enqueuePrint({
    kind: 'receipt',
    label: translate('printer.job.drawer', currentLang() ?? 'ID'),
    payload: concat(init(), cashDrawerKick(2)),
    orderKey,
    volatile: true,
  });
}
