import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { type RefundCash, roundRefundCash } from '../money/roundRefundCash.ts';
import type { RefundTenderLeg, RefundTenderPlan } from './planRefundTenders.ts';
import { type PaidOrder, previewRefundTenders, type RefundCashRule } from './previewRefundTenders.ts';

export interface HandBack {
  plan: RefundTenderPlan;
  cash: RefundCash;
}

interface HandBackRule extends RefundCashRule {
  /** Money goes back over the way it came, instead of out of the drawer. */
  asItCame?: boolean;
}

/**
 * What was paid ahead beyond a bill goes back as a refund does: onto the balance, into points, off the debt. Only what
 * came as money can leave as money.
 */
export function planHandBack(ahead: PaidOrder, amount: MoneyMinor, rule: HandBackRule): HandBack {
  const legs = previewRefundTenders(ahead, amount);
  const plan = rule.asItCame ? legs : legs.map((leg) => (isMoney(leg) ? inCash(leg) : leg));
  // It need not have come in cash, so there may be no coins for the last of it either.
  const cashPaidLeft = Number.MAX_SAFE_INTEGER;
  const cashLeg = addAmounts(plan.filter(isCash).map((leg) => leg.amount));
  return { plan, cash: roundRefundCash({ cashLeg, cashPaidLeft, priorRounding: 0, ...rule }) };
}

/** The same after the guest has left with another sum in cash: what they took can't go back elsewhere as well. */
export function handedBackAs({ plan }: HandBack, given: MoneyMinor): HandBack {
  let left = given;
  const taken = [...plan.filter((leg) => !isCash(leg)), ...plan.filter(isCash)].reverse().flatMap((leg) => {
    const amount = Math.min(left, leg.amount);
    left -= amount;
    const rest = isCash(leg) ? 0 : leg.amount - amount;
    return [
      ...(amount > 0 ? [{ ...inCash(leg), amount }] : []),
      ...(rest > 0 ? [{ ...leg, amount: rest }] : []),
    ];
  });
  return { plan: taken.reverse(), cash: { handOver: given - left, rounding: 0 } };
}

/** A voucher is a promise of goods. */
export const isMoney = ({ kind, method }: RefundTenderLeg): boolean =>
  kind === 'rail' && method !== 'voucher';

export const isCash = ({ kind, method }: RefundTenderLeg): boolean => kind === 'rail' && method === 'cash';
const inCash = (leg: RefundTenderLeg): RefundTenderLeg => ({ ...leg, kind: 'rail', method: 'cash' });
