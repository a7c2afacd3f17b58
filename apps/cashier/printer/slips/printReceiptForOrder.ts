/*
 * Fetches the stored record of an order and turns it into the snapshot that receipts are printed
 * from. Both print functions go from fetchReceipt through snapshotOf to printReceipt; they differ
 * in the kind of print they pass on and in the language, which only a reprint can choose.
 * snapshotOf itself neither fetches nor prints, so it also serves for a record already at hand.
 */
import { memberStand } from '@meradin/wire/customers/memberStand';
import { sumsOf } from '@meradin/wire/payment/receiptSums';
import type { ApiReceipt } from '@meradin/wire/payment/receipts';
import { fetchReceipt } from '../../api/payment/receipts';
import { receiptDeliveryFields, storedDelivery } from '../../order/deliveryDetails';
import { hiburanOnPaper } from '../../payment/hiburanOnPaper';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { amountOf, receiptTenders } from '../../payment/tenders';
import type { PrintLang } from '../printLang';
import type { ReprintOutcome } from '../receiptReprintGuard';
import { printReceipt } from './printReceipt';

/** Another receipt of an order that was paid at any time and any till; the drawer stays closed. */
export async function printReceiptForOrder(orderId: string, lang?: PrintLang): Promise<ReprintOutcome> {
  // A failed fetch rejects here, before printReceipt is called, so no paper is used.
  const receipt = snapshotOf(await fetchReceipt(orderId));
  return printReceipt({ orderId, orderNumber: receipt.receiptNumber, tenders: [], receipt }, 'reprint', lang);
}

/** The first receipt of money that the server has just booked, such as for an old debt. */
export async function printFirstReceipt(orderId: string): Promise<ReprintOutcome> {
  const receipt = snapshotOf(await fetchReceipt(orderId));
  return printReceipt({ orderId, orderNumber: receipt.receiptNumber, tenders: [], receipt }, 'payment');
}

/** The server's record as the tills make it when a guest pays. */
export function snapshotOf(receipt: ApiReceipt): ReceiptSnapshot {
  const isAhead = ({ deposit }: ApiReceipt['payments'][number]) => deposit;
  const sums = sumsOf(receipt);
  // Deposits are summed apart and kept out of the tenders below. With a deposit of 50,000 and
  // 51,200 in cash, ahead is 50,000 and only the cash is passed on as a tender.
  const ahead = amountOf(receipt.payments.filter(isAhead));
  // The order of the spreads counts: hiburanOnPaper comes after sums, so tax lines that it returns
  // replace those of sumsOf. An order without a closing time shows when it was opened, and a
  // missing cashier becomes a dash.
  return {
    tenantName: receipt.tenant_name,
    outletName: receipt.outlet_name,
    outletAddress: receipt.outlet_address,
    outletPhone: receipt.outlet_phone,
    receiptNumber: receipt.order_number,
    kitchenNumber: receipt.kitchen_number,
    cashierName: receipt.cashier_name ?? '—',
    closedAt: new Date(receipt.closed_at ?? receipt.opened_at),
    fulfillment: receipt.fulfillment_type,
    tableCode: receipt.table_code,
    orderCustomerName: receipt.order_customer_name,
    debtorName: receipt.debtor_name,
    goods: receipt.goods,
    ...receiptDeliveryFields(storedDelivery(receipt), receipt.fulfillment_type === 'delivery'),
    halalSafe: receipt.halal_safe,
    lines: receipt.lines,
    ...sums,
    ...hiburanOnPaper(sums.taxLines, receipt.hiburan),
    tipFor: receipt.tip_for,
    total: receipt.grand_total,
    ...receiptTenders(
      receipt.payments.filter((payment) => !isAhead(payment)),
      ahead,
    ),
    debtPayments: (receipt.debt_payments ?? []).map(({ created_at, amount }) => ({
      at: new Date(created_at),
      amount,
    })),
    refunds: receipt.refunds.map(({ created_at, amount }) => ({ at: new Date(created_at), amount })),
    member: memberStand(receipt),
    isVoided: receipt.status === 'voided',
  };
}
