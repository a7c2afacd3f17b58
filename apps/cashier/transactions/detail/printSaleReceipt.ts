import { isNetworkFailure } from '../../api/http/errors';
import { isPlaceholderId } from '../../api/outbox/ids/placeholders';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import type { PrintLang } from '../../printer/printLang';
import type { ReprintOutcome } from '../../printer/receiptReprintGuard';
import { printReceipt } from '../../printer/slips/printReceipt';
import { printReceiptForOrder } from '../../printer/slips/printReceiptForOrder';
import { receiptOfOrder } from './receiptOfOrder';

/** The receipt as the server keeps it. Guests get one without a connection too, made of what the till knows. */
export async function printSaleReceipt(order: RecentOrder, lang?: PrintLang): Promise<ReprintOutcome> {
  const { id: orderId, order_number: orderNumber } = order;
  if (!isPlaceholderId(orderId)) {
    try {
      return await printReceiptForOrder(orderId, lang);
    } catch (error) {
      if (!isNetworkFailure(error)) throw error;
    }
  }
  const receipt = receiptOfOrder(order);
  return printReceipt({ orderId, orderNumber, tenders: [], receipt }, 'reprint', lang);
}
