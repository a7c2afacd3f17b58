import type { MoneyMinor } from '../../money/amounts.ts';
import { mulDivFloor } from '../../money/mulDiv.ts';

/** Quantities are whole millionths of a unit. */
export interface PromoRefundSliceInput {
  lineNet: MoneyMinor;
  lineTax: MoneyMinor;
  lineService: MoneyMinor;
  /** What earlier refunds gave back. */
  priorNet: MoneyMinor;
  priorTax: MoneyMinor;
  priorService: MoneyMinor;
  lineQtyMicro: number;
  alreadyQtyMicro: number;
  refundQtyMicro: number;
  linePromoNet: MoneyMinor;
  /** The discount that goes back with the units refunded now. */
  promoTakenNet: MoneyMinor;
}

export interface PromoRefundSlice {
  /** Before the discount taken back is subtracted. */
  net: MoneyMinor;
  tax: MoneyMinor;
  service: MoneyMinor;
  /** Nothing of the line remains. */
  last: boolean;
}

/** What a refund of some units gives back of a line that carried promotions. */
export function promoRefundSlice(input: PromoRefundSliceInput): PromoRefundSlice {
  const { lineNet, lineTax, lineService, lineQtyMicro, refundQtyMicro, promoTakenNet } = input;
  const netLeft = Math.max(0, lineNet - input.priorNet);
  const taxLeft = Math.max(0, lineTax - input.priorTax);
  const serviceLeft = Math.max(0, lineService - input.priorService);
  if (lineQtyMicro > 0 && input.alreadyQtyMicro + refundQtyMicro >= lineQtyMicro) {
    return { net: netLeft, tax: taxLeft, service: serviceLeft, last: true };
  }
  if (lineQtyMicro <= 0 || refundQtyMicro <= 0) return { net: 0, tax: 0, service: 0, last: false };

  // The refunded part of what the guest paid: (refunded value − its discount) ÷ (line − its discount).
  const paidNet = lineNet - input.linePromoNet;
  const over = BigInt(lineNet) * BigInt(refundQtyMicro) - BigInt(promoTakenNet) * BigInt(lineQtyMicro);
  if (paidNet <= 0 || over <= 0n) {
    return { net: Math.min(Math.max(0, promoTakenNet), netLeft), tax: 0, service: 0, last: false };
  }
  const under = BigInt(paidNet) * BigInt(lineQtyMicro);
  const shareOf = (amount: MoneyMinor) => (amount > 0 ? Number((BigInt(amount) * over) / under) : 0);

  // Net and tax are cut as one share, which loses at most a rupiah on their sum.
  const net = shareOf(paidNet + Math.max(0, lineTax)) - shareOf(lineTax) + promoTakenNet;
  return {
    net: Math.min(Math.max(net, promoTakenNet), netLeft),
    tax: Math.min(shareOf(lineTax), taxLeft),
    service: Math.min(shareOf(lineService), serviceLeft),
    last: false,
  };
}

export interface RefundShareInput {
  /** An amount tied to the line, such as its part of a delivery fee. */
  lineAmount: MoneyMinor;
  priorGiven: MoneyMinor;
  lastSlice: boolean;
  lineNet: MoneyMinor;
  linePromoNet: MoneyMinor;
  /** Before the discount taken back. */
  refundedNet: MoneyMinor;
  promoTakenNet: MoneyMinor;
}

/** The part of a further amount that goes back with a refund, by what the guest really paid for the line. */
export function refundShareAfterPromo(input: RefundShareInput): MoneyMinor {
  const { lineAmount } = input;
  const left = Math.max(0, lineAmount - input.priorGiven);
  if (input.lastSlice) return left;
  const paidNet = input.lineNet - input.linePromoNet;
  const refunded = input.refundedNet - input.promoTakenNet;
  if (paidNet <= 0 || refunded <= 0 || lineAmount <= 0) return 0;
  return Math.min(left, mulDivFloor(lineAmount, refunded, paidNet));
}
