/*
 * Ends preorders early: by cancelling, by forfeiting the deposit, or by first marking the goods as
 * impossible to get. Each of these goes through toEnd, which loads order, state and board row,
 * asks for approval and refuses while money is still awaited. Cancel and forfeit then differ only
 * in how they split the paid money into a kept and a returned part; end() carries out the split,
 * and note() writes the audit entry last. The cancel route also takes goods that were merely left
 * at the shop and passes them to cancelDropOff.
 */
import { cancelPreview, forfeitKeeps } from '@meradin/domain/preorder/endingMoney';
import {
  CancelGoods,
  CancelledGoods,
  ForfeitPreorder,
  PreorderUnavailable,
} from '@meradin/wire/preorder/preorders';
import type { CancelTitipan } from '@meradin/wire/titipan/titipan';
import { changeOrder } from '../bills/announce.ts';
import type { KeptFor } from '../bills/keptMoney.ts';
import { standingLines } from '../bills/lines.ts';
import type { OrderRow } from '../bills/rows.ts';
import { figuresOfBill } from '../bills/workedOut.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { liveCharge } from '../payment/qrisCharges.ts';
import { type GivenApproval, permit } from '../session/approvals.ts';
import { titipanOrder } from '../titipan/openTitipan.ts';
import { payOut } from '../titipan/returnSurplus.ts';
import { changeState, stateOf, type TitipanStateRow } from '../titipan/rows.ts';
import { goodsToChange } from '../titipan/titipanChanges.ts';
import { cancelDropOff, endWithout } from '../titipan/titipanEndings.ts';
import { takeOff } from '../titipan/work.ts';
import { goodsRows } from './goodsRows.ts';
import { preorderOf } from './preorders.ts';

/** How ordered goods leave the board without being fetched. Money goes back only here, never out of a queue. */
export const preorderEndingRoutes = resource('preorder_endings', (route) => {
  // The same capability that toEnd puts to permit for the order in hand.
  const who = { asks: 'titipan.order.cancel' } as const;

  route.post('/v1/titipan/:order_id/cancel', { who, body: CancelGoods, answer: CancelledGoods }, (call) => {
    const { db, body, params } = call;
    const { titipan } = titipanOrder(db, params.order_id);
    if (titipan === 'preorder') return cancel(call, params.order_id);
    // Here a missing fee counts as 0, whereas cancel() hands cancelPreview a null, so that "no fee
    // named" stays distinct from a fee of 0.
    return cancelDropOff({ ...call, body: { ...body, fee_minor: body.fee_minor ?? 0 } }, params.order_id);
  });

  route.post(
    '/v1/titipan/:order_id/forfeit',
    { who, body: ForfeitPreorder, answer: CancelledGoods },
    (call) => {
      const { db, body, now } = call;
      // Only a cancellation carries a made_on to compare, so forfeit and unavailable pass
      // undefined.
      const ending = toEnd(call, call.params.order_id, undefined);
      const { order, row } = ending;
      // An order without an agreed cap counts as a cap of 0. The amount is worked out before the
      // reasons, because one of them depends on it.
      const keeps = forfeitKeeps(row.paid_minor, row.dp_forfeit_cap_minor ?? 0, row.grand_total_minor);
      // The first match wins, so an order that is both unavailable and unpaid answers
      // "unavailable". Once the deadline has passed, the last step yields false, and that is what
      // lets the forfeit go on.
      const reason = row.unavailable_at
        ? 'unavailable'
        : row.paid_minor <= 0
          ? 'no_money'
          : !row.dp_forfeit_cap_minor
            ? 'no_agreed_deposit'
            : keeps === 0
              ? 'full_price'
              : !row.dp_forfeit_days
                ? 'not_covered'
                : liveCharge(db, order.id, now)
                  ? 'payment_pending'
                  : !row.preorder?.forfeit_due && 'not_due';
      if (reason) refuse(422, 'forfeit_not_due', { details: { reason } });
      // With 67,500 paid and 50,000 kept, 17,500 goes back, and body.hand_back must then say how.
      const back = row.paid_minor - keeps;
      end(call, ending, {
        back,
        way: body.hand_back,
        kept: keeps > 0 ? 'DP hangus' : null,
        note: 'DP hangus',
      });
      note(call, ending, 'preorder_forfeited', { amount: keeps });
      return { ...(back > 0 && { hand_back: { amount: back } }), fee_minor: keeps };
    },
  );

  // This doesn't end the order: its lines stand and no money moves. While the mark is set, forfeit
  // refuses with "unavailable", so the deposit can't be kept for goods the shop failed to get; a
  // later ready mark clears it.
  route.post('/v1/titipan/:order_id/unavailable', { who, body: PreorderUnavailable }, (call) => {
    const { db, body, now, publish } = call;
    const ending = toEnd(call, call.params.order_id, undefined);
    // The status below is written only if it differs, so an order already at "received" keeps its
    // status_changed_at.
    const { order, state } = ending;
    // What was kept for the customer isn't there, and nobody else is kept waiting for it.
    changeState(db, state, now, {
      unavailable_at: now,
      goods_ready_qty: null,
      goods_ready_at: null,
      ...(state.status !== 'received' && { status: 'received', status_changed_at: now }),
    });
    note(call, ending, 'preorder_unavailable', {}, body.reason);
    changeOrder(call, order);
    publish(order.outlet_id, { kind: 'stock_changed' });
  });
});

function cancel(call: BusinessCall & { body: CancelGoods }, orderId: string): CancelledGoods {
  const { db, body, now } = call;
  const ending = toEnd(call, orderId, body.made_on);
  const { order, row } = ending;
  const { fee, refund, tooHigh } = cancelPreview({
    row,
    reasonCode: body.reason_code ?? 'other',
    asked: body.fee_minor ?? null,
  });
  // Refused before end(), so no money has been paid out and no line taken off by then.
  if (tooHigh) refuse(422, 'cancel_fee_too_high');
  end(call, ending, {
    back: refund,
    way: body.hand_back,
    kept: fee > 0 ? 'Biaya batal' : null,
    note: body.reason,
  });
  // The state inside ending was read before end() ran, so the row is read afresh for this change.
  changeState(db, stateOf(db, order), now, { cancel_fee_minor: fee });
  // The audit amount is what went back; for a forfeit it is what was kept.
  note(call, ending, 'preorder_cancelled', { amount: refund }, body.reason);
  return { ...(refund > 0 && { hand_back: { amount: refund } }), fee_minor: fee };
}

type Ending = ReturnType<typeof toEnd>;
type AuditEvent = Parameters<typeof recordAudit>[1];

/** The order as the server has it, and who has agreed to its end. */
function toEnd(call: BusinessCall, orderId: string, madeOn: string | undefined) {
  const { db, settings, now } = call;
  // Called for its refusal alone: goods that were merely left here stop at this point.
  preorderOf(db, orderId);
  const { order, state } = goodsToChange(call, orderId, madeOn);
  const approval = permit(call, { capability: 'titipan.order.cancel', subject: order.id });
  const row = goodsRows(db, [state], { serverUrl: settings.url, now })[0]!;
  // Holds for all three endings, even for the unavailable mark, which moves no money itself.
  if (row.awaited_minor) refuse(422, 'titipan_money_awaited');
  return { order, state, row, approval };
}

interface Ended {
  /**
   * In minor units; 0 means that nothing is handed back, and way may then be missing.
   */
  back: number;
  way: CancelTitipan['hand_back'];
  /** What the receipt of the rest says; null where nothing is kept. */
  kept: KeptFor['name'] | null;
  /**
   * Written as cancel_reason on each line that is taken off.
   */
  note: string;
}

/**
 * Pays out first, then takes off the lines, then closes the order. Callers must have settled the
 * split beforehand, since nothing here checks that back and the kept part add up to what was paid.
 */
function end(
  call: BusinessCall & { body: { client_event_id: string } },
  { order, state, approval }: { order: OrderRow; state: TitipanStateRow; approval: GivenApproval | null },
  { back, way, kept, note: cancel_reason }: Ended,
): void {
  const { db, now, publish } = call;
  // The sum is negative because the shop owes it: 17,500 to return gives a due_minor of -17,500.
  if (back > 0 && !way) refuse(422, 'payment_sum_mismatch', { due_minor: -back });
  if (back > 0)
    payOut(call, order, { ...way, method: way!.method, amount: back, at: now, permitted: { approval } });
  // Must be worked out while the lines still stand, as the loop below takes them away and
  // endWithout needs the bill from before.
  const figures = figuresOfBill(db, order);
  const cancel_approved_by_user_id = approval?.approver.id ?? null;
  for (const line of standingLines(db, order.id)) {
    takeOff(call, order, line, {
      cancel_reason,
      cancel_approved_by_user_id,
      ...(kept && { cancel_approval: 'money_kept' }),
    });
  }
  endWithout(call, order, state, kept, figures);
  publish(order.outlet_id, { kind: 'stock_changed' });
}

/**
 * The approver stays undefined where permit gave no approval, and an empty summary is left out
 * altogether.
 */
const note = (
  { db, user }: BusinessCall,
  { order, approval }: Ending,
  event_type: AuditEvent['event_type'],
  details: AuditEvent['details'],
  payload_summary?: string,
): void => {
  recordAudit(db, {
    event_type,
    order_id: order.id,
    details,
    ...(payload_summary && { payload_summary }),
    actor_user_id: user.id,
    approver_user_id: approval?.approver.id,
  });
};
