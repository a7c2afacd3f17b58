import { addAmounts } from '@meradin/domain/money/amounts';
import { saldoRefundPaidShare, saldoSpendSplit } from '@meradin/domain/saldo/saldoShares';
import { StoredValueKind, StoredValueSettings } from '@meradin/wire/customers/storedValue';
import { Id, IdOf, Money, Nullable, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { type OrderRow, type PaymentRow, payments } from '../bills/rows.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { asHeard } from '../core/then.ts';

/** What members have paid ahead, and spent. Rows never change: the balance is their sum. */
export const storedValueMoves = table(
  'stored_value_moves',
  Type.Object({
    id: Id,
    customer_id: IdOf('customers'),
    kind: StoredValueKind,
    amount_minor: Money,
    paid_minor: Money,
    /**
     * The money that came for it, or the part of a bill that it paid. Bills may merge; their payments stay. Corrections
     * have none.
     */
    payment_id: Nullable(IdOf('payments')),
    /** What a refund gives back, or a void takes away. */
    undoes_id: Nullable(IdOf('stored_value_moves')),
    /** Of a correction: where, in whose drawer, and why. */
    outlet_id: Nullable(IdOf('outlets')),
    shift_id: Nullable(IdOf('shifts')),
    reason: Type.Optional(Type.String()),
    actor_user_id: IdOf('users'),
    approver_user_id: Nullable(IdOf('users')),
    created_at: Time,
  }),
  {
    isShared: true,
    indexes: [['customer_id'], ['payment_id'], ['undoes_id'], ['shift_id'], ['outlet_id', 'created_at']],
  },
);
type Move = RowOf<typeof storedValueMoves>;

/** One row, with the id of the business. */
export const storedValueSettings = table(
  'stored_value_settings',
  Type.Object({ id: Id, ...StoredValueSettings.properties }),
  { remembers: 'tills' },
);

const DEFAULT_SETTINGS: StoredValueSettings = {
  enabled: true,
  min_topup_minor: 10_000,
  max_balance_minor: 2_000_000,
  bonus_enabled: false,
  tiers: [],
};

export function settingsOf(db: Db): StoredValueSettings {
  const { id: _business, ...settings } = asHeard(db, storedValueSettings, db.tenantId!) ?? {
    id: '',
    ...DEFAULT_SETTINGS,
  };
  return settings;
}

export interface Balance {
  face: number;
  /** The part that was paid for; the rest is bonus. */
  paid: number;
}

export function balanceOf(db: Db, customerId: string): Balance {
  const [sum] = db.select<Balance>(
    `SELECT COALESCE(SUM(amount_minor), 0) AS face, COALESCE(SUM(paid_minor), 0) AS paid
     FROM stored_value_moves WHERE customer_id = :customer`,
    { customer: customerId },
  );
  return sum!;
}

export function balanceAfter(db: Db, move: Move): number {
  const moves = db.list(storedValueMoves, { customer_id: move.customer_id });
  return addAmounts(
    moves.slice(0, moves.findIndex(({ id }) => id === move.id) + 1).map(({ amount_minor }) => amount_minor),
  );
}

interface By {
  at: string;
  userId: string;
}

/** Pays a part of a bill. Not even out of a queue can more be spent than there is. */
export function spendBalance(db: Db, order: OrderRow, payment: PaymentRow, by: By): void {
  const customerId = order.customer_id ?? refuse(422, 'stored_value_needs_member');
  const { face, paid } = balanceOf(db, customerId);
  if (payment.amount > face) refuse(409, 'stored_value_insufficient', { balance: face });
  const { paidShare } = saldoSpendSplit(payment.amount, paid, face);
  db.insert(storedValueMoves, {
    customer_id: customerId,
    kind: 'spend',
    amount_minor: -payment.amount,
    paid_minor: -paidShare,
    payment_id: payment.id,
    undoes_id: null,
    actor_user_id: by.userId,
    created_at: by.at,
  });
}

/** Puts money of a bill back where it came from, which is whoever had the balance then. */
export function refillBalance(db: Db, orderId: string, amount: number, by: By): void {
  const ids = db.list(payments, { order_id: orderId, method: 'stored_value' }).map(({ id }) => id);
  let left = amount;
  for (const spent of db.list(storedValueMoves, { payment_id: ids, kind: 'spend' })) {
    const open = leftOf(db, spent);
    const part = Math.min(left, -open.amount);
    if (part <= 0) continue;
    db.insert(storedValueMoves, {
      customer_id: spent.customer_id,
      kind: 'refund',
      amount_minor: part,
      paid_minor: saldoRefundPaidShare(part, -open.amount, -open.paid),
      payment_id: spent.payment_id,
      undoes_id: spent.id,
      actor_user_id: by.userId,
      created_at: by.at,
    });
    left -= part;
  }
}

function leftOf(db: Db, move: Move): { amount: number; paid: number } {
  const all = [move, ...db.list(storedValueMoves, { undoes_id: move.id })];
  return {
    amount: addAmounts(all.map(({ amount_minor }) => amount_minor)),
    paid: addAmounts(all.map(({ paid_minor }) => paid_minor)),
  };
}

export function topUpOf(db: Db, { id, kind }: Pick<OrderRow, 'id' | 'kind'>): Move | undefined {
  const payment = kind === 'saldo_topup' ? db.first(payments, { order_id: id }) : undefined;
  return payment && db.first(storedValueMoves, { payment_id: payment.id, kind: 'topup' });
}

/** A top-up that is taken back leaves the balance with its bonus, unless the member has spent it. */
export function takeBackTopUp(db: Db, order: OrderRow, by: By): void {
  const topUp = topUpOf(db, order);
  if (!topUp) return;
  const { face, paid } = balanceOf(db, topUp.customer_id);
  if (face < topUp.amount_minor || paid < topUp.paid_minor) {
    refuse(422, 'stored_value_void_not_allowed', { reason: 'spent', spent: topUp.amount_minor - face });
  }
  db.insert(storedValueMoves, {
    customer_id: topUp.customer_id,
    kind: 'topup_void',
    amount_minor: -topUp.amount_minor,
    paid_minor: -topUp.paid_minor,
    payment_id: topUp.payment_id,
    undoes_id: topUp.id,
    actor_user_id: by.userId,
    created_at: by.at,
  });
}
