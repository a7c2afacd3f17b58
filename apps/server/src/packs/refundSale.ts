import { mulDivHalfUp } from '@meradin/domain/money/mulDiv';
import { refundCashRuleFor } from '@meradin/domain/refund/previewRefundTenders';
import type { LotRefund } from '@meradin/wire/packs/packages';
import { changeOrder } from '../bills/announce.ts';
import { type OrderItemRow, type OrderRow, orderItems, refunds } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { tenants } from '../core/identity.ts';
import { countPoints } from '../customers/earnedPoints.ts';
import { outlets } from '../outlet/outlets.ts';
import type { GivenApproval } from '../session/approvals.ts';
import { refundedTaxes } from '../transactions/refundedTaxes.ts';
import { returnMoney } from '../transactions/returnMoney.ts';
import { noteReversal } from '../transactions/voidOrder.ts';

interface Back {
  lineId: string;
  /** Without the tax, of which as much goes back as was paid on it. */
  net: number;
  reason: string;
  approval: GivenApproval | null;
}

/** As much of the tax on a line as goes back with a part of it. */
export function taxOf({ line_subtotal, line_discount, line_tax_total }: OrderItemRow, net: number): number {
  const paid = line_subtotal - (line_discount ?? 0);
  return paid > 0 ? mulDivHalfUp(line_tax_total ?? 0, net, paid) : 0;
}

/**
 * Gives back a part of what a package was sold for, out of the bill that sold it: receipt, drawer and reports agree. No
 * piece of the line comes back with it.
 */
export function refundSale(
  call: BusinessCall,
  order: OrderRow,
  { lineId, net, reason, approval }: Back,
): Omit<LotRefund, 'fee_minor'> {
  const { db, now, user, tenantId } = call;
  const tax = taxOf(db.get(orderItems, lineId), net);
  const given = {
    amount: net + tax,
    lines: [
      {
        ...{ order_item_id: lineId, quantity: '0', amount_minor: net },
        ...{ tax_refunded_minor: tax, service_refunded_minor: 0 },
      },
    ],
  };
  const earlier = db.list(refunds, { order_id: order.id });
  const { cash, shiftId } = returnMoney(db, order, given.amount, {
    ...{ at: now, userId: user.id },
    cashRule: refundCashRuleFor(db.get(outlets, order.outlet_id), db.get(tenants, tenantId)),
  });
  countPoints(db, order, { at: now, userId: user.id });
  const refund = db.insert(refunds, {
    ...given,
    taxes_by_code: refundedTaxes(order, db.list(orderItems, { order_id: order.id }), earlier, given),
    ...{ order_id: order.id, shift_id: shiftId, reason, actor_user_id: user.id },
    approved_by_user_id: approval?.approver.id ?? null,
    cash_hand_over_minor: cash.handOver,
    cash_rounding_minor: cash.rounding,
    ...{ created_at: now, received_at: now },
  });
  changeOrder(call, order);
  noteReversal(call, order, 'refund', { author: user, approval, reason });
  return {
    refund_id: refund.id,
    amount: refund.amount,
    tax_refunded_minor: tax,
    cash_hand_over_minor: cash.handOver,
    created_at: now,
  };
}
