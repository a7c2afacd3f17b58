import type { RefundTenderPlan } from '@meradin/domain/refund/planRefundTenders';
import type { Tender } from '@meradin/wire/bills/bills';
import type { SaleResult } from '../submit/sendPayment';
import type { ReceiptSnapshot } from './receiptSnapshot';
import { isOwed } from './tenders';
import type { ReceiptCustomer } from './useCustomerPhone';

/** Money that is no sale has neither an order nor a receipt; the drawer opens once for its id. */
interface TakenMoney {
  kind: 'noSale';
  id: string;
}

/** What became of a payment, and the receipt that the till made of it. */
export type PaidResult = (SaleResult | TakenMoney) & {
  receipt?: ReceiptSnapshot;
  /** What came of it, for the guest to hear. */
  note?: string;
  /** More is still to be paid. */
  isPart?: boolean;
  /** Papers that go with the receipt, for whoever wants it again. */
  printMore?: () => Promise<void>;
  /** One guest's part of a bill that others still pay: the page of its receipt would show them all. */
  isShare?: boolean;
  /** Paid ahead beyond what the bill came to: it goes back in cash. */
  handBack?: number;
  /** The rest of that, which no till hands over. */
  returned?: RefundTenderPlan;
  customer?: ReceiptCustomer | null;
};

/** A payment that went well, as the sheet shows it. */
export interface PaidSale {
  isNoSale?: boolean;
  isPart?: boolean | undefined;
  printMore?: (() => Promise<void>) | undefined;
  note?: string | undefined;
  /** Of money that is no sale: its own id. */
  orderId: string;
  orderNumber: string;
  /** Printed before the server gave the order its number. */
  slipNumber?: string;
  /** As it is printed: paper waits a moment for the server's number. */
  forPaper?: Promise<PaidSale> | undefined;
  /** It waits in the queue, and no answer is on its way. */
  isWaiting?: boolean;
  /** The write that waits there. */
  sentAs?: string;
  tenders: readonly Tender[];
  receipt?: ReceiptSnapshot;
  isShare?: boolean;
  handBack?: number;
  returned?: RefundTenderPlan;
  /** Who gets the receipt on their phone without saying their number again. */
  customer?: ReceiptCustomer | null;
}

/** What became of it, in a word: for the eye and for the ear. */
export function outcomeOf({ tenders, isPart }: PaidSale) {
  if (isOwed(tenders)) return 'paysheet.debtDone';
  return isPart ? 'paysheet.success.part' : 'paysheet.success.title';
}

export function paidSaleOf(result: PaidResult, tenders: readonly Tender[]): PaidSale {
  const { receipt, note, isPart, printMore, isShare, handBack, returned, customer } = result;
  if (result.kind === 'noSale') {
    const { id: orderId } = result;
    return { isNoSale: true, isPart, orderId, orderNumber: '', tenders, note, receipt };
  }
  const orderNumber = result.kind === 'answered' ? result.orderNumber : result.localReceiptNumber;
  const sentAs = result.kind === 'queued' ? result.sentAs : undefined;
  return {
    orderId: result.orderId,
    orderNumber,
    tenders,
    receipt,
    note,
    isPart,
    printMore,
    isShare,
    handBack,
    returned,
    customer,
    ...(sentAs && { sentAs }),
  };
}
