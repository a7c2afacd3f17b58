/*
 * Works out what orders that leave together cost and how one payment is divided over them. Both
 * ways start from the same owed amounts and the same rounding rule, so the sum that is shown and
 * the parts that are booked rest on one basis.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { type MomentRounding, roundMoment } from '@meradin/domain/preorder/momentRounding';
import { planHandover } from '@meradin/domain/preorder/planHandover';
import type { Tender } from '@meradin/wire/bills/bills';
import type { Preorder } from '../board/preorder';

const UNROUNDED: MomentRounding = { outlet: 'none', cashStep: 0, cashDirection: 'nearest' };

/** The rule of the day on which it was ordered. */
function roundingOf({ rounding_step, rounding_direction: direction }: Preorder): MomentRounding {
  // Whatever else stands in the field, or nothing at all, counts as nearest.
  const cashDirection = direction === 'up' || direction === 'down' ? direction : 'nearest';
  return { outlet: 'none', cashStep: rounding_step, cashDirection };
}

/**
 * An overpaid order counts as 0 and doesn't pay for another: balances of 50.000 and -10.000 come
 * to 50.000, not 40.000.
 */
const owed = (preorders: readonly Preorder[]) =>
  preorders.map(({ balance_minor }) => Math.max(0, balance_minor));

/** What all of it comes to: only cash is rounded, and once. */
export function dueFor(preorders: readonly Preorder[], isCash: boolean): number {
  const sum = addAmounts(owed(preorders));
  const [first] = preorders;
  return isCash && first ? roundMoment(sum, roundingOf(first)) : sum;
}

/** One payment for everything that leaves together, shared out over the orders. */
export function planPickup(
  preorders: readonly Preorder[],
  tender: Tender,
): { payment: Tender; rounding_adjustment?: number }[] {
  // The cash given and the change are taken out of the tender, because each part gets its own from
  // the plan.
  const { tendered_amount, change_amount: _, ...way } = tender;
  const isCash = tender.method === 'cash';
  // The first order's rule holds for the whole payment.
  const rule = isCash ? roundingOf(preorders[0]!) : UNROUNDED;
  const { parts } = planHandover(owed(preorders), (isCash && tendered_amount) || null, rule);
  return parts.map(({ amount, tendered, change, rounding }) => ({
    payment: {
      ...(amount > 0 ? way : { method: 'cash' }),
      amount,
      ...(tendered !== null && amount > 0 && { tendered_amount: tendered, change_amount: change ?? 0 }),
    },
    ...(rounding !== 0 && { rounding_adjustment: rounding }),
  }));
}
