/*
 * Ends orders whose goods are not handed over, by cancelling them or by closing them as unclaimed,
 * and pays back money that is still owed to a customer. Both endings run through endWithout, which
 * marks the state as cancelled, closes the order's charges, and then either books the kept money
 * as a sale or voids the order. cancelDropOff makes its checks on the amounts first and settles
 * the money before it takes the lines off. The overpaid return is separate and depends on
 * owes_back, which it clears once it has paid out.
 */
import { addAmounts, MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { cancelMoney, netFee } from '@meradin/domain/titipan/cancelFee';
import { isUnclaimed } from '@meradin/domain/titipan/unclaimed';
import {
  type CancelledTitipan,
  type CancelTitipan,
  CloseUnclaimed,
  ReturnOverpaid,
} from '@meradin/wire/titipan/titipan';
import { changeOrder } from '../bills/announce.ts';
import { type KeptFor, keepMoney } from '../bills/keptMoney.ts';
import { quantityText, standingLines } from '../bills/lines.ts';
import { paidFor, takeMoney } from '../bills/money.ts';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import { figuresOfBill } from '../bills/workedOut.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { closeCharges } from '../payment/qrisCharges.ts';
import { permit } from '../session/approvals.ts';
import { openShiftAt } from '../shift/shiftRows.ts';
import { stockMoves } from '../stock/ledger.ts';
import { titipanOrder } from './openTitipan.ts';
import { payOut } from './returnSurplus.ts';
import { changeState, stateOf, type TitipanStateRow } from './rows.ts';
import { goodsToChange } from './titipanChanges.ts';
import { titipanRows } from './titipanRows.ts';
import { titipanSettings } from './titipanSettings.ts';
import { takeOff } from './work.ts';

/** How goods leave the board without being handed over, and how money that the shop has kept goes back. */
export const titipanEndingRoutes = resource('titipan_endings', (route) => {
  const who = { asks: 'titipan.order.cancel' } as const;

  route.post('/v1/titipan/:order_id/close-unclaimed', { who, body: CloseUnclaimed }, (call) => {
    const { db, body, now, user } = call;
    const { order, state } = goodsToChange(call, call.params.order_id, body.made_on);
    const approval = permit(call, { capability: 'titipan.order.cancel', subject: order.id });
    // An outlet may have no stored settings, in which case isUnclaimed is asked with an empty set
    // of rules.
    const rules = db.find(titipanSettings, state.outlet_id)?.settings;
    if (!isUnclaimed(state, rules ?? {}, Date.parse(now)))
      refuse(422, 'titipan_edit_invalid', { details: { reason: 'not_due' } });
    const paid = paidFor(db, order);
    // With a deposit of 50,000 the order ends as a sale of that amount. With nothing paid there is
    // no sale to book, and it is voided.
    endWithout(call, order, state, paid > 0 ? 'Tidak diambil' : null);
    recordAudit(db, {
      event_type: 'titipan_unclaimed',
      order_id: order.id,
      actor_user_id: user.id,
      approver_user_id: approval?.approver.id,
      details: { amount: order.grand_total - paid },
    });
  });

  route.post(
    '/v1/titipan/:order_id/overpaid-return',
    { who: { canWithPin: 'sales.payment.take' }, body: ReturnOverpaid },
    (call) => {
      const { db, body, now } = call;
      const order = titipanOrder(db, call.params.order_id);
      const state = stateOf(db, order);
      // This mark decides whether anything can be returned, not overpaid_returned_at. An order
      // that was paid back once can therefore owe again when more money comes in late.
      if (!state.owes_back) refuse(422, 'overpaid_already_returned');
      // The caller may say which amount they were shown. If 9,000 was shown and 12,000 is owed by
      // now, the request is refused; without an amount, the whole sum is returned. What is paid
      // out comes from the state either way.
      const { amount_minor: told = state.overpaid_kept_minor } = body;
      if (told !== state.overpaid_kept_minor) refuse(409, 'titipan_changed');
      payOut(call, order, { ...body, amount: state.overpaid_kept_minor, at: now });
      changeState(db, state, now, { owes_back: null, overpaid_returned_at: now });
      changeOrder(call, order);
    },
  );
});

/** What was left here goes home unfinished. The shop may keep a fee, and what is left of a deposit goes back. */
export function cancelDropOff(
  call: BusinessCall & { body: CancelTitipan },
  orderId: string,
): CancelledTitipan {
  const { db, body, now, user, settings } = call;
  const { order, state } = goodsToChange(call, orderId, body.made_on);
  // They would be asked back from somebody who has paid for them.
  if (state.bags_collected > 0) refuse(422, 'titipan_partly_fetched');
  const approval = permit(call, { capability: 'titipan.order.cancel', subject: order.id });
  const row = titipanRows(db, [state], { serverUrl: settings.url, now })[0]!;
  if (row.awaited_minor) refuse(422, 'titipan_money_awaited');
  // netFee limits the fee by what the shop already owes: after compensation of 20,000, a fee of
  // 5,000 is refused and only 0 passes.
  if (body.fee_minor > netFee(row, body.fee_minor)) refuse(422, 'cancel_fee_too_high');
  // A deposit of 50,000 with a fee of 5,000 gives back 45,000 and leaves nothing due. With no
  // deposit, the same fee is due in full.
  const { back, due, feeGross } = cancelMoney(row, body.fee_minor);
  // The payment must match to the rupiah, and one that was sent when nothing is due is refused
  // too. In the next check a negative due_minor means that the shop has to pay the customer.
  if ((body.payment?.amount ?? 0) !== due) refuse(422, 'payment_sum_mismatch', { due_minor: due });
  if (back > 0 && !body.hand_back) refuse(422, 'payment_sum_mismatch', { due_minor: -back });

  // A missing shift matters only if a fee has to be taken in cash now.
  const shift = openShiftAt(db, order.outlet_id);
  if (due > 0) {
    takeMoney(db, [{ method: 'cash', amount: due }], {
      order,
      shift: shift ?? refuse(422, 'shift_not_open'),
      at: now,
      userId: user.id,
      deposit: true,
      isPaid: false,
    });
  }
  // Has to be read before dropLines takes the lines off. Worked out afterwards, the figures would
  // no longer show what the order had cost.
  const figures = figuresOfBill(db, order);
  // hand_back may be absent only when nothing goes back, so the default of cash then goes with an
  // amount of 0.
  const { method = 'cash', reference } = body.hand_back ?? {};
  payOut(call, order, { method, reference, amount: back, at: now, permitted: { approval } });
  const waste = dropLines(call, order, body.waste_line_ids ?? [], {
    cancel_reason: body.reason,
    cancel_approved_by_user_id: approval?.approver.id ?? null,
    ...(feeGross > 0 && { cancel_approval: 'money_kept' }),
  });
  endWithout(call, order, state, feeGross > 0 ? 'Biaya batal' : null, figures);
  recordAudit(db, {
    event_type: 'titipan_cancelled',
    order_id: order.id,
    payload_summary: body.reason,
    actor_user_id: user.id,
    approver_user_id: approval?.approver.id,
    details: { amount: back },
  });
  return { ...(back > 0 && { hand_back: { amount: back } }), ...(waste.length > 0 && { waste }) };
}

/** The order is over without its goods: what stays of its money is a sale of its own, or there was none. */
export function endWithout(
  call: BusinessCall,
  order: OrderRow,
  state: TitipanStateRow,
  keptFor: KeptFor['name'] | null,
  /** What it would have cost, with the lines that it had. */
  figures = figuresOfBill(call.db, order),
): void {
  const { db, now } = call;
  // Keeps the status that the order had and since when, as both are overwritten here.
  changeState(db, state, now, {
    status: 'cancelled',
    status_changed_at: now,
    ended_from: { status: state.status, since: state.status_changed_at },
  });
  closeCharges(call, order.id);
  const { ppn_rate = '0' } = order.charges?.outlet ?? {};
  // Work that bore no tax isn't taxed for being called off.
  const tax = { code: 'PPN', bp: figures.tax_total > 0 ? Math.round(Number(ppn_rate) * 100) : 0 };
  // A voided order is given its earlier figures, so it still shows its price although its lines
  // may be gone.
  if (keptFor) keepMoney(call, order, { name: keptFor, tax, by_user_id: call.user.id });
  else changeOrder(call, order, { ...figures, status: 'voided', closed_at: now });
}

/** Answers what was used up for nothing. */
function dropLines(
  call: BusinessCall,
  order: OrderRow,
  wasted: readonly string[],
  by: Parameters<typeof takeOff>[3],
): NonNullable<CancelledTitipan['waste']> {
  const { db } = call;
  return standingLines(db, order.id).flatMap((line) => {
    // A line that is still held was not worked on, so it doesn't count as used up even if the
    // caller lists it. Listed ids that match no standing line have no effect.
    const isUsedUp = wasted.includes(line.id) && line.kitchen_state !== 'held';
    const used = isUsedUp ? usedBy(db, line) : [];
    takeOff(call, order, line, { ...by, isUsedUp });
    return used;
  });
}

/**
 * Sums up the stock that went out for a line, or gives an empty list if none did, which flatMap
 * then drops. Outgoing moves have negative quantities, so the sign is turned: -2 at a unit cost of
 * 1,500 micros adds 3,000. A move without a cost counts as 0, and if the total is 0 the cost is
 * left out.
 */
function usedBy(db: Db, { id, stock_line_id }: OrderItemRow): NonNullable<CancelledTitipan['waste']> {
  const moves = db
    .list(stockMoves, { source_id: stock_line_id ?? id })
    .filter(({ quantity }) => quantity < 0);
  if (moves.length === 0) return [];
  const micros = addAmounts(
    moves.map(({ quantity, unit_cost_micros }) => Math.round(-quantity * (unit_cost_micros ?? 0))),
  );
  return [
    {
      parts: moves.map(({ item_variant_id, quantity }) => ({
        item_variant_id,
        quantity: quantityText(-quantity),
      })),
      ...(micros > 0 && { cost_minor: Math.round(micros / MICROS_PER_RUPIAH) }),
    },
  ];
}
