import type { FulfillmentType } from '@meradin/wire/bills/bills';
import type { MemberStand } from '@meradin/wire/customers/points';
import type { ReceiptSums } from '@meradin/wire/payment/receiptSums';
import type { ApiReceiptLine, ReceiptGoods } from '@meradin/wire/payment/receipts';

/** What a receipt says about a sale that was just paid, made on the device. Amounts are whole rupiah. */
export interface ReceiptSnapshot extends ReceiptSums {
  tenantName: string;
  outletName?: string;
  outletAddress?: string;
  outletPhone?: string;
  /** The server's order number, else the one that this device gave it. */
  receiptNumber: string;
  /** By which the kitchen calls whoever takes it away, where that is another one. */
  kitchenNumber?: string | undefined;
  cashierName: string;
  closedAt: Date;
  fulfillment?: FulfillmentType;
  tableCode?: string;
  orderCustomerName?: string;
  /** Who owes it, where that is somebody else. */
  debtorName?: string | undefined;
  goods?: ReceiptGoods;
  delivery?: { recipient: string; phone: string; address: string };
  /** Everything in it may stand under the halal badge. */
  halalSafe?: boolean;
  /** As the server tells them. */
  lines: readonly ApiReceiptLine[];
  /** Where entertainment tax was charged: the outlet's number for it. */
  npwpd?: string;
  /** Who gets the tip. */
  tipFor?: string | undefined;
  total: number;
  paymentMethod: string;
  /** Of an outlet's own method. */
  paymentMethodName?: string;
  tendered?: number;
  change?: number;
  /** Of a sale with several tenders. */
  payments?: ReceiptTender[];
  /** Of a sale that was printed again after some of it went back. */
  refunds?: { at: Date; amount: number }[];
  /** What has come since for the debt that it ended with. */
  debtPayments?: { at: Date; amount: number }[];
  /** The whole sale was taken back. */
  isVoided?: boolean;
  /** What the sale has left its member with. */
  member?: MemberStand;
  /** Of the first receipt only: what may be over when another one is printed. */
  notes?: readonly string[];
  footerNote?: string;
}

export interface ReceiptTender {
  /** "" for what was paid ahead. */
  method: string;
  name?: string;
  amount: number;
  tendered?: number;
  change?: number;
  /** Taken while the bill stayed open. */
  deposit?: boolean;
}
