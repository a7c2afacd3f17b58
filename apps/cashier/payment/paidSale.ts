import type { Tender } from '@meradin/wire/bills/bills';
import type { SaleResult } from '../submit/sendPayment';
import type { ReceiptSnapshot } from './receiptSnapshot';

/** What became of a payment, and the receipt that the till made of it. */
export type PaidResult = SaleResult & {
  receipt?: ReceiptSnapshot;
  /** Paid ahead beyond what the bill came to: it goes back in cash. */
  handBack?: number;
};

/** A payment that went well, as the sheet shows it. */
export interface PaidSale {
  orderId: string;
  orderNumber: string;
  /** Printed before the server gave the order its number. */
  slipNumber?: string;
  /** It waits in the queue, and no answer is on its way. */
  isWaiting?: boolean;
  tenders: readonly Tender[];
  receipt?: ReceiptSnapshot;
  handBack?: number;
}

export const paidSaleOf = (result: PaidResult, tenders: readonly Tender[]): PaidSale => ({
  orderId: result.orderId,
  orderNumber: result.kind === 'answered' ? result.orderNumber : result.localReceiptNumber,
  tenders,
  receipt: result.receipt,
  handBack: result.handBack,
});
