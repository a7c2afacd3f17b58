import type { MoneyMinor } from '../money/amounts.ts';
import type { PaidShare } from './refundBillShares.ts';

export interface RefundableLine {
  orderItemId: string;
  name: string;
  soldQty: number;
  /** What earlier refunds left of it. */
  maxQty: number;
  paid: PaidShare;
  /** A session of a package has paid for it. */
  usesSession?: boolean;
  refunded: Omit<PaidShare, 'discount'>;
}

export interface RefundedLine {
  orderItemId: string;
  /** 0 when it came back before, and only now its money does. */
  quantity: number;
  net: MoneyMinor;
  tax: MoneyMinor;
  service: MoneyMinor;
}
