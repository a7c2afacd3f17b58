import type { Tender } from '@meradin/wire/bills/bills';
import { thankGuest } from '../api/device/customerDisplay';
import { getPairing } from '../api/device/pairing';
import { peekBoolPref } from '../api/outlet/settingsPrefs';
import { afterPaint } from '../platform/afterPaint';
import type { PaidSale } from './paidSale';
import { receiptActions } from './receiptActions';
import { cashInTender, changeOf } from './tenders';

/** With no printer there is nothing to wait for: receipts would only pile up as failed. */
export function printsByItself(): boolean {
  const { printReceipt, hasPrinter } = receiptActions.get();
  return printReceipt !== undefined && hasPrinter === true && peekBoolPref('print.autoReceipt', true);
}

/** The drawer opens for cash, that comes or goes, and for nothing else. */
export function openDrawerFor(paymentId: string, tenders: readonly Tender[], handBack = 0): void {
  if ((cashInTender(tenders) || handBack > 0) && peekBoolPref('receipt.openDrawer', true))
    receiptActions.get().kickDrawer?.(paymentId);
}

/** The paper has a setting of its own. Rejects when it can't print. */
export async function afterPayment(sale: PaidSale): Promise<void> {
  const outletId = getPairing()?.outletId;
  if (outletId) thankGuest(outletId, changeOf(sale.tenders) + (sale.handBack ?? 0));
  openDrawerFor(sale.orderId, sale.tenders, sale.handBack);
  if (!printsByItself() || sale.isNoSale) return;
  // The change to give is on the screen before the slip is laid out.
  await new Promise<void>(afterPaint);
  await receiptActions.get().printReceipt?.(sale, 'payment');
}
