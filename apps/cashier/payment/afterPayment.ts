import { peekBoolPref } from '../api/settingsPrefs';
import type { PaidSale } from './paidSale';
import { receiptActions } from './receiptActions';
import { takesCash } from './tenders';

export const printsByItself = (): boolean =>
  receiptActions.get().printReceipt !== undefined && peekBoolPref('print.autoReceipt', true);

/** The drawer opens for cash and for nothing else; the paper has a setting of its own. Rejects when it can't print. */
export async function afterPayment(sale: PaidSale): Promise<void> {
  const { kickDrawer, printReceipt } = receiptActions.get();
  if (takesCash(sale.tenders) && peekBoolPref('receipt.openDrawer', true)) kickDrawer?.(sale.orderId);
  if (printsByItself()) await printReceipt?.(sale, 'payment');
}
