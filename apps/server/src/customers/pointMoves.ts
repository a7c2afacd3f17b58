import { loyaltyPickOk, pointsForRedemption } from '@meradin/domain/customers/points';
import { addAmounts } from '@meradin/domain/money/amounts';
import { heldThen } from '@meradin/domain/schedule/heldThen';
import { LoyaltyProgram, PointsKind } from '@meradin/wire/customers/points';
import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { type OrderRow, type PaymentRow, payments } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { type NewRow, type RowOf, table } from '../core/store/table.ts';
import { thenOf } from '../core/then.ts';
import { customers } from './rows.ts';

export const loyaltyPrograms = table('loyalty_programs', LoyaltyProgram);

/** How members came by their points, and what they did with them. Rows never change. */
export const pointMoves = table(
  'point_moves',
  Type.Object({
    id: Id,
    customer_id: IdOf('customers'),
    kind: PointsKind,
    points: Type.Integer(),
    /** The sale that earned them. */
    order_id: Nullable(IdOf('orders')),
    /** What they paid. Bills may merge; their payments stay. */
    payment_id: Nullable(IdOf('payments')),
    reason: Type.Optional(Type.String()),
    actor_user_id: IdOf('users'),
    approver_user_id: Nullable(IdOf('users')),
    created_at: Time,
  }),
  { indexes: [['customer_id'], ['order_id'], ['payment_id']] },
);
export type PointMove = RowOf<typeof pointMoves>;

/** What points were worth, and how they came, until the owner changed it. */
const formerPrograms = table(
  'former_loyalty_programs',
  Type.Object({ ...LoyaltyProgram.properties, program_id: IdOf('loyalty_programs'), until: Time }),
  { indexes: [['until']] },
);

export function changeProgram(
  db: Db,
  { id: program_id, ...before }: LoyaltyProgram,
  change: Partial<LoyaltyProgram>,
  until: string,
): LoyaltyProgram {
  db.insert(formerPrograms, { ...before, program_id, until });
  return db.update(loyaltyPrograms, program_id, change);
}

/** The one that runs; for what a queue brings, as it was when the member heard of it. */
export function activeProgram(db: Db): LoyaltyProgram | undefined {
  const at = thenOf(db)?.heardAt;
  const former = at && heldThen(db.list(formerPrograms), at);
  if (!former) return db.first(loyaltyPrograms, { is_active: true, archived_at: null });
  const { program_id: id, until: _until, ...program } = former;
  return program.is_active ? { ...program, id } : undefined;
}

/** The only way to change what a member has. */
export function movePoints(db: Db, move: NewRow<PointMove>): void {
  if (move.points === 0) return;
  db.insert(pointMoves, move);
  const { loyalty_points } = db.get(customers, move.customer_id);
  db.update(customers, move.customer_id, { loyalty_points: loyalty_points + move.points });
}

export interface By {
  at: string;
  userId: string;
}

/**
 * Pays a part of a bill. Out of a queue the guest has the goods already: what they didn't have is owed in points, and
 * the owner learns of it.
 */
export function redeemPoints(
  db: Db,
  order: OrderRow,
  payment: PaymentRow,
  by: By & { isPaid: boolean },
): void {
  const program = activeProgram(db);
  const customer = db.find(customers, order.customer_id);
  const points = program ? pointsForRedemption(program.redeem_rate, payment.amount) : 0;
  const balance = customer?.loyalty_points ?? 0;
  if (!by.isPaid) {
    if (!program || points === 0) refuse(422, 'loyalty_program_inactive');
    if (!customer) refuse(422, 'loyalty_needs_member');
    if (points > balance) refuse(409, 'loyalty_points_insufficient', { balance });
    const minimum = program.min_redemption_points;
    if (!loyaltyPickOk(points, minimum)) refuse(422, 'loyalty_points_below_minimum', { minimum });
  } else if (!customer || points === 0 || points > balance) {
    const details = { amount: payment.amount, points, balance };
    recordAudit(db, { event_type: 'loyalty_points_missing', order_id: order.id, details });
  }
  if (!customer) return;
  movePoints(db, {
    customer_id: customer.id,
    kind: 'redeemed',
    points: -points,
    payment_id: payment.id,
    actor_user_id: by.userId,
    created_at: by.at,
  });
}

/** Gives back the points for whatever has been refunded of what they paid. */
export function returnPoints(db: Db, orderId: string, by: By): void {
  const rows = db.list(payments, { order_id: orderId });
  for (const { id, amount } of rows.filter((row) => row.method === 'loyalty_points' && row.amount > 0)) {
    // Change of a deposit may have gone back in notes.
    const inPoints = rows.filter((row) => row.returns_payment_id === id && row.method === 'loyalty_points');
    const refunded = -addAmounts(inPoints.map((row) => row.amount));
    const redeemed = db.first(pointMoves, { payment_id: id, kind: 'redeemed' });
    if (!redeemed) continue;
    const returned = db.list(pointMoves, { payment_id: id, kind: 'returned' });
    const due = Math.floor((-redeemed.points * Math.min(refunded, amount)) / amount);
    movePoints(db, {
      customer_id: redeemed.customer_id,
      kind: 'returned',
      points: due - addAmounts(returned.map(({ points }) => points)),
      payment_id: id,
      actor_user_id: by.userId,
      created_at: by.at,
    });
  }
}
