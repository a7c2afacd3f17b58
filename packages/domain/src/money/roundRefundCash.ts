import type { MoneyMinor } from './amounts.ts';
import {
  type CashRounding,
  OUTLET_ROUNDING_STEP,
  type OutletRounding,
  roundGrandTotal,
} from './cashRounding.ts';

export interface RefundCashInput {
  /** Cash that the refund returns before rounding. */
  cashLeg: MoneyMinor;
  /** Cash paid on the sale and not yet returned. */
  cashPaidLeft: MoneyMinor;
  /** Sum of the `rounding` of the sale's earlier cash refunds. */
  priorRounding: MoneyMinor;
  outletRounding: OutletRounding | null | undefined;
  cashRounding: CashRounding | null | undefined;
}

export interface RefundCash {
  handOver: MoneyMinor;
  /** Kept back from the customer; negative when more is handed over. */
  rounding: MoneyMinor;
}

/** Rounds refunded cash as the sale was rounded; the refund that returns the last cash settles the difference. */
export function roundRefundCash(refund: RefundCashInput): RefundCash {
  const { cashLeg, cashPaidLeft, priorRounding } = refund;
  if (cashLeg <= 0) return { handOver: 0, rounding: 0 };
  const isLastCash = cashLeg >= cashPaidLeft;
  const amount = isLastCash
    ? cashLeg + priorRounding
    : Math.min(roundedLeg(refund), cashPaidLeft + priorRounding);
  const handOver = Math.max(amount, 0);
  return { handOver, rounding: cashLeg - handOver };
}

/** Never rounds a refund away: a small one gets a whole step. */
function roundedLeg({ cashLeg, outletRounding, cashRounding }: RefundCashInput): MoneyMinor {
  const rounded = roundGrandTotal(cashLeg, cashRounding, outletRounding);
  if (rounded > 0) return rounded;
  return OUTLET_ROUNDING_STEP[outletRounding ?? 'none'] || Math.max(cashRounding?.step ?? 0, 0) || cashLeg;
}
