/*
 * Decides whether one promotion may be used on a bill, and returns either the open lines it may
 * discount or a single reason against it. The checks stop at the first failure, so moving one
 * changes which reason is told when several apply. Time is judged for each line by when it was
 * ordered, the other conditions once for the whole bill.
 */
import { readConditions, sameOrderType } from './conditions.ts';
import { parseRfc3339Ms } from './parseRfc3339Ms.ts';
import type { Bill, BillLine } from './readBill.ts';
import { timeReason } from './timeReason.ts';
import type { EnginePromotion, PromoReasonCode } from './types.ts';

/** The lines that a promotion may discount on this bill, or why it may not. */
export function gate(promotion: EnginePromotion, bill: Bill): BillLine[] | PromoReasonCode {
  const { ctx } = bill;
  // Stands before the checks, so force lets even an archived promotion through, yet fixed lines
  // stay out.
  if (bill.force) return bill.openLines;
  if (promotion.archived) return 'archived';
  if (promotion.scope !== 'order') return 'scope_unsupported';
  if (promotion.hasCap && !ctx.online) return 'needs_online';

  const conditions = readConditions(promotion.conditions);
  const validity = { from: parseRfc3339Ms(promotion.validFrom), to: parseRfc3339Ms(promotion.validTo) };
  const reasonAt = (at: number) => timeReason(at, validity, conditions, bill.clock);
  const lines = bill.openLines.filter((line) => reasonAt(line.orderedMs) === null);
  if (lines.length === 0) {
    // With no open line at all, the bill's own time is tried; a promotion that holds then goes on
    // to the checks below and may return an empty list.
    const reason = reasonAt(bill.openLines[0]?.orderedMs ?? bill.at);
    if (reason) return reason;
  }

  if (promotion.requiresCoupon && !promotion.couponSatisfied) return 'coupon_required';
  if ((promotion.requiresMember || conditions.memberOnly) && !ctx.isMember) return 'member_only';
  if (!allows(conditions.outletIds, ctx.outletId)) return 'condition_outlet';
  // Until a method is chosen every method is still possible.
  if (ctx.paymentMethod != null && !allows(conditions.paymentMethods, ctx.paymentMethod)) {
    return 'condition_payment_method';
  }
  if (!allows(conditions.orderTypes, ctx.orderType, sameOrderType)) return 'condition_order_type';
  if (promotion.capExhausted === 'total') return 'cap_total_exhausted';
  if (promotion.capExhausted === 'per_customer') return 'cap_per_customer_exhausted';
  return lines;
}

function allows(list: readonly string[], value: string, same: (a: string, b: string) => boolean = Object.is) {
  return list.length === 0 || list.some((entry) => same(entry, value));
}
