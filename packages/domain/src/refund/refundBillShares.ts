import type { MoneyMinor } from '../money/amounts.ts';
import { largestRemainder } from '../money/largestRemainder.ts';

/** The sums of a bill that came about by what was sold on it. */
export interface RefundBill {
  /** Before discounts, without tax. */
  subtotal: MoneyMinor;
  discount: MoneyMinor;
  tax: MoneyMinor;
  service: MoneyMinor;
}

export interface RefundBillLine {
  /** Before discounts, without tax. */
  net: MoneyMinor;
  tax: MoneyMinor;
  /** As far as it is known of the line alone. */
  discount: MoneyMinor;
  noService: boolean;
}

/** What the guest paid for a line. */
export interface PaidShare {
  /** After the discount, without tax. */
  net: MoneyMinor;
  tax: MoneyMinor;
  service: MoneyMinor;
  discount: MoneyMinor;
}

/**
 * What was paid for each line. An open bill gets its discount and its service charge when its lines have long been
 * sent, so those are shared here, and the shares always add up to the sums of the bill.
 */
export function refundBillShares(bill: RefundBill, lines: readonly RefundBillLine[]): PaidShare[] {
  const discounts = shareDiscount(bill.discount, lines);
  const nets = share(
    bill.subtotal - bill.discount,
    lines.map(({ net }, at) => net - discounts[at]!),
  );
  const taxes = share(
    bill.tax,
    lines.map(({ tax }) => tax),
    nets,
  );
  const services = share(
    bill.service,
    nets.map((net, at) => (lines[at]!.noService ? 0 : net)),
    nets,
  );
  return lines.map((_, at) => ({
    net: nets[at]!,
    tax: taxes[at]!,
    service: services[at]!,
    discount: discounts[at]!,
  }));
}

/** Each line first bears its own discount; the rest lies on what they still cost. */
function shareDiscount(discount: MoneyMinor, lines: readonly RefundBillLine[]): MoneyMinor[] {
  const own = lines.map((line) => Math.min(Math.max(line.discount, 0), Math.max(line.net, 0)));
  const known = own.reduce((sum, each) => sum + each, 0);
  if (known >= discount) return largestRemainder(discount, own);
  const rest = largestRemainder(
    discount - known,
    lines.map(({ net }, at) => net - own[at]!),
  );
  return own.map((each, at) => each + rest[at]!);
}

/** By the first weights that have any. */
function share(total: MoneyMinor, ...choices: (readonly MoneyMinor[])[]): MoneyMinor[] {
  const weights = choices.find((each) => each.some((weight) => weight > 0)) ?? choices[0]!;
  return largestRemainder(total, weights);
}
