import { saldoCashOutFace, saldoCorrectionMinusPaid } from '@meradin/domain/saldo/saldoShares';
import {
  AdjustBalance,
  CashOutBalance,
  CorrectedBalance,
  VoidTopUp,
} from '@meradin/wire/customers/storedValue';
import { type OrderRow, orders, payments } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { permit } from '../session/approvals.ts';
import { shiftToBook } from '../shift/shiftRows.ts';
import { voidOrder } from '../transactions/voidOrder.ts';
import { customers } from './rows.ts';
import { type Balance, balanceOf, settingsOf, storedValueMoves } from './storedValueRows.ts';

const capability = 'customer.stored_value.adjust';

/** What a manager puts right in a balance by hand. */
export const balanceCorrectionRoutes = resource('balance_corrections', (route) => {
  const path = '/v1/customers/:customer_id/stored-value';
  const rules = { who: { asks: capability }, answer: CorrectedBalance, tells: 'customers_changed' } as const;

  route.post(`${path}/adjust`, { ...rules, body: AdjustBalance }, (call) => {
    const { db, body, params } = call;
    const { face, paid } = balanceOf(db, params.customer_id!);
    const { amount_minor: amount } = body;
    if (body.direction === '-') {
      if (amount > face) refuse(409, 'stored_value_insufficient', { balance: face });
      return correct(call, 'adjust', { face: -amount, paid: -saldoCorrectionMinusPaid(amount, paid, face) });
    }
    const max = settingsOf(db).max_balance_minor;
    if (face + amount > max) {
      refuse(422, 'stored_value_over_maximum', { max, max_topup: Math.max(0, max - face) });
    }
    // Nobody has paid for it: it can be spent, but not be turned into cash.
    return correct(call, 'adjust', { face: amount, paid: 0 });
  });

  route.post(`${path}/cash-out`, { ...rules, body: CashOutBalance }, (call) => {
    const { db, body, params } = call;
    const { face, paid } = balanceOf(db, params.customer_id!);
    const { amount_minor: amount } = body;
    if (amount > paid) refuse(409, 'stored_value_insufficient', { balance: face, paid });
    const gone = saldoCashOutFace(amount, paid, face);
    const shift = shiftToBook(db, db.get(outlets, body.outlet_id).id);
    const corrected = correct(call, 'cash_out', { face: -gone, paid: -amount }, shift.id);
    return { ...corrected, forfeited_bonus: gone - amount };
  });

  const mayVoid = 'customer.stored_value.void';
  route.post(`${path}/void`, { ...rules, who: { asks: mayVoid }, body: VoidTopUp }, (call) => {
    const { db, body, params, user: author } = call;
    const { id } = db.get(customers, params.customer_id!);
    const approval = permit(call, { author, capability: mayVoid, subject: body.client_event_id });
    // The member stands here, wherever they had paid.
    const { id: drawerOf } = db.get(outlets, body.outlet_id);
    const reversal = { author, approval, reason: body.reason.trim(), drawerOf };
    voidOrder(call, latestTopUp(db, id, body.tx_id), reversal);
    const { face, paid } = balanceOf(db, id);
    return { tx_id: body.tx_id, balance: face, paid_balance: paid };
  });
});

/** Only the latest can go: what came after it may have been paid from it. */
function latestTopUp(db: Db, customer_id: string, id: string): OrderRow {
  const [latest] = db.list(storedValueMoves, { customer_id }, { order: '-created_at', limit: 1 });
  if (latest?.id !== id || latest.kind !== 'topup' || !latest.payment_id) {
    refuse(422, 'stored_value_void_not_allowed', { reason: 'not_latest' });
  }
  return db.get(orders, db.get(payments, latest.payment_id).order_id);
}

type Correcting = BusinessCall & { body: AdjustBalance | CashOutBalance; params: Record<string, string> };

function correct(
  call: Correcting,
  kind: 'adjust' | 'cash_out',
  change: Balance,
  shift_id: string | null = null,
): CorrectedBalance {
  const { db, body, params, user, now } = call;
  const { id: customer_id } = db.get(customers, params.customer_id!);
  // Whoever agrees reads one sum: the next one wants a PIN of its own.
  const approval = permit(call, { capability, subject: body.client_event_id });
  const reason = body.reason.trim();
  if (reason.length < 3) refuse(422, 'reason_missing');
  if (body.amount_minor === 0) refuse(422, 'stored_value_below_minimum', { min_topup: 1 });
  const { id: tx_id } = db.insert(storedValueMoves, {
    customer_id,
    kind,
    reason,
    shift_id,
    outlet_id: db.get(outlets, body.outlet_id).id,
    amount_minor: change.face,
    paid_minor: change.paid,
    actor_user_id: user.id,
    approver_user_id: approval?.approver.id,
    created_at: now,
  });
  const { face, paid } = balanceOf(db, customer_id);
  return { tx_id, balance: face, paid_balance: paid };
}
