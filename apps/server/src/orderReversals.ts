/*
 * Undoes an order, either by voiding it or by giving money back for one that is paid. Both routes
 * first check the order's state with `reversible` and then get author and approval from
 * `reversedBy`, before anything is written. A refund goes on to settle its amount, spreads that
 * over the payments as a plan, stores the refund and answers from the same plan.
 */
import { addAmounts, refundCashHandOver } from '@meradin/domain';
import { RefundOrder, RefundResult, VoidOrder } from '@meradin/wire/orderReversals';
import { authorOf, permit } from './approvals.ts';
import { changeOrder } from './bills/announce.ts';
import { isOpen } from './bills/openOrder.ts';
import { refundOf } from './bills/refundOf.ts';
import { returnMoney } from './bills/returnMoney.ts';
import { type OrderRow, orders, refunds } from './bills/rows.ts';
import { noteReversal, voidOrder } from './bills/voidOrder.ts';
import type { BusinessCall } from './core/call.ts';
import { refuse } from './core/refusal.ts';
import { resource } from './core/resource.ts';
import { tillTime } from './tillTime.ts';

export const orderReversalRoutes = resource('order_reversals', (route) => {
  route.post('/v1/orders/:id/void', { body: VoidOrder }, (call) => {
    const { db, body, params } = call;
    const order = reversible(db.get(orders, params.id));
    // Voiding an order that is still open takes a different right from voiding a closed one.
    const { author, approval } = reversedBy(call, isOpen(order) ? 'sales.void.open' : 'sale.void_closed');
    voidOrder(call, order, { author, approval, reason: body.reason });
  });

  route.post('/v1/orders/:id/refund', { body: RefundOrder, answer: RefundResult }, (call) => {
    const { db, body, params, now } = call;
    const order = reversible(db.get(orders, params.id));
    // Nothing has been paid on an open order, so there is nothing to give back.
    if (isOpen(order)) refuse(422, 'order_not_paid');
    const { author, approval } = reversedBy(call, 'sale.refund');
    // One moment for the returned money and the refund row, so that both agree.
    const at = tillTime(body.client_created_at, now);
    const given = refundOf(db, order, body);
    const plan = returnMoney(db, order, given.amount, { at, userId: author.id });
    // `given` is spread first, so the fields named here win over it. Without an approval the
    // approver is null.
    const refund = db.insert(refunds, {
      ...given,
      order_id: order.id,
      reason: body.reason,
      reason_code: body.reason_code,
      actor_user_id: author.id,
      approved_by_user_id: approval?.approver.id ?? null,
      created_at: at,
    });
    changeOrder(call, order);
    noteReversal(call, order, 'refund', { author, approval, reason: body.reason });
    // Parts of kind 'bon' lower a debt. With 20,000 on 'bon' and 8,000 in cash,
    // `debt_reduced_minor` is 20,000, while `tenders` lists both.
    const onDebt = plan.filter(({ kind }) => kind === 'bon');
    return {
      refund_id: refund.id,
      amount: refund.amount,
      tenders: plan.map(({ kind, method, paymentId, amount }) => ({
        kind,
        method,
        payment_id: paymentId,
        amount_minor: amount,
      })),
      debt_reduced_minor: addAmounts(onDebt.map(({ amount }) => amount)),
      cash_hand_over_minor: refundCashHandOver(plan),
    };
  });
});

/**
 * Relies on `refuse` not returning; otherwise a voided order would pass the first check and go on.
 */
function reversible(order: OrderRow): OrderRow {
  if (order.status === 'voided') refuse(409, 'order_already_voided');
  return order.status === 'merged' ? refuse(409, 'order_not_open') : order;
}

/**
 * Shared by voids and refunds, which name the acting and approving users in the same fields. The
 * author comes first, because `permit` judges the right of that user, for this one order.
 */
function reversedBy(
  call: BusinessCall & { body: VoidOrder; params: { id: string } },
  capability: 'sales.void.open' | 'sale.void_closed' | 'sale.refund',
) {
  const { body, params } = call;
  const author = authorOf(call, body.actor_user_id);
  const approval = permit(call, author, {
    capability,
    subject: params.id,
    approverId: body.manager_override_user_id,
    decidedOffline: body.actor_authenticated_offline,
  });
  return { author, approval };
}
