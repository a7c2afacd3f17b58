import type { OutboxEntry } from './entry';

/** The bill that an entry belongs to. */
export function billRefOf(entry: OutboxEntry): string | null {
  switch (entry.kind) {
    case 'addLines':
    case 'fireCourse':
    case 'closeAndPay':
    case 'moveTable':
      return entry.localOrderId;
    case 'partialPayment':
    case 'redeemVoucher':
    case 'addOrderNote':
      return entry.orderId;
    case 'createDebt':
      return entry.sourceOrderId;
    default:
      return null;
  }
}
