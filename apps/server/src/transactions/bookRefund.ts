/*
 * Books one refund on an order: it has the way of the money worked out, undoes what the sale had
 * set off, stores the refund row and passes the change on. The refunds from before are read first,
 * and together with the new one they decide whether the whole bill has come back. That answer
 * frees the vouchers, goes along to the promotions and is returned to the caller, for whom
 * moneyBack turns the result into what tills read. Who may do this is settled before: the author
 * and the approval come in with the call.
 */
import { asVertical, isShopVertical } from '@meradin/domain/outlet/vertical';
import { refundCashRuleFor } from '@meradin/domain/refund/previewRefundTenders';
import { refundRestocks } from '@meradin/domain/refund/refundReasons';
import type { RefundOrder } from '@meradin/wire/transactions/orderReversals';
import { changeOrder } from '../bills/announce.ts';
import { type OrderRow, orderItems, type RefundRow, refunds } from '../bills/rows.ts';
import { saleEffects } from '../bills/saleEffects.ts';
import { returnToStock } from '../bills/stock.ts';
import type { BusinessCall } from '../core/call.ts';
import { tenants } from '../core/identity.ts';
import { countPoints } from '../customers/earnedPoints.ts';
import { releaseVouchers } from '../customers/vouchers.ts';
import { outlets } from '../outlet/outlets.ts';
import { stampedLine } from '../packs/stamps.ts';
import { giveBackUses } from '../promo/givenPromotions.ts';
import { owedFor } from '../titipan/goodsAccount.ts';
import { refundedTaxes } from './refundedTaxes.ts';
import { isFullyRefunded } from './refundOf.ts';
import { type ReturnedMoney, returnMoney, tendersBack } from './returnMoney.ts';
import { noteReversal, type Reversal, tellOfCustomer } from './voidOrder.ts';

export interface BookedRefund extends ReturnedMoney {
  refund: RefundRow;
  /** With it, all of the bill has come back: its voucher can be used again. */
  isLast: boolean;
}

/** How its money goes back, as tills read it. */
export const moneyBack = ({ plan, cash, isLast }: Pick<BookedRefund, 'plan' | 'cash' | 'isLast'>) => ({
  tenders: tendersBack(plan),
  cash_hand_over_minor: cash.handOver,
  cash_rounding_minor: cash.rounding,
  frees_voucher: isLast,
});

/** Gives back a part of what a bill took, with all that its money had set off: commission, stamps, points, vouchers. */
export function bookRefund(
  call: BusinessCall,
  order: OrderRow,
  given: Pick<RefundRow, 'amount' | 'lines'> & Partial<Pick<RefundRow, 'tip_minor'>>,
  by: Reversal & {
    at: string;
    reason_code?: RefundOrder['reason_code'];
  },
): BookedRefund {
  const { db, now, tenantId } = call;
  const { at, author, approval, reason, reason_code, drawerOf } = by;
  // Read before the new row goes in: isFullyRefunded and refundedTaxes both get this refund
  // separately, and would otherwise count it twice.
  const earlier = db.list(refunds, { order_id: order.id });
  const sold = db.get(outlets, order.outlet_id);
  // Without a display only the guest says that the kitchen has made it, and this is the one reason that does.
  const isServed =
    reason_code === 'not_as_described' && !sold.uses_kds && !isShopVertical(asVertical(sold.vertical));
  // The cash rule is that of the outlet whose drawer pays, and of the selling outlet if no drawer
  // is named. Only orders with titipan can have something unpaid; for others it is 0.
  const money = returnMoney(db, order, given.amount, {
    at,
    userId: author.id,
    drawerOf,
    isStamped: given.lines.some(({ order_item_id }) => order_item_id === stampedLine(db, order)?.id),
    unpaid: order.titipan ? owedFor(db, order) : 0,
    cashRule: refundCashRuleFor(db.get(outlets, drawerOf ?? order.outlet_id), db.get(tenants, tenantId)),
  });
  countPoints(db, order, { at, userId: author.id });
  // Only some reasons put the goods back into stock; for the others the stock stays as the sale
  // left it.
  if (refundRestocks(reason_code)) returnToStock(call, order, given.lines, at, drawerOf, isServed);
  // Earlier refunds and this one are judged together, so the second of two halves is the last one.
  const isLast = isFullyRefunded(order, [...earlier, given]);
  if (isLast) releaseVouchers(db, order);
  // The shift comes from returnMoney, which therefore has to run first. created_at is when the
  // refund took place and received_at the time of this call; the two may lie apart.
  const refund = db.insert(refunds, {
    ...given,
    taxes_by_code: refundedTaxes(order, db.list(orderItems, { order_id: order.id }), earlier, given),
    order_id: order.id,
    shift_id: money.shiftId,
    reason,
    reason_code,
    actor_user_id: author.id,
    approved_by_user_id: approval?.approver.id,
    cash_hand_over_minor: money.cash.handOver,
    cash_rounding_minor: money.cash.rounding,
    created_at: at,
    received_at: now,
  });
  // From here on the refund row is stored, so whatever these steps read from the database includes
  // it. Sale effects without a recount are passed over.
  giveBackUses(call, order, isLast);
  for (const { recount } of saleEffects) recount?.(call, order);
  changeOrder(call, order);
  tellOfCustomer(call, order);
  noteReversal(call, order, 'refund', { author, approval, reason });
  return { ...money, refund, isLast };
}
