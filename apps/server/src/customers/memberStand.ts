import type { MemberStand } from '@meradin/wire/customers/points';
import { type OrderRow, payments, refunds } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { pointsOf } from './earnedPoints.ts';
import { pointMoves } from './pointMoves.ts';
import { balanceAfter, storedValueMoves, topUpOf } from './storedValueRows.ts';

/**
 * What a sale has left its member with: as it was closed, or after the last refund or payment of its debt. Until
 * something of that changes, it says the same whenever the receipt is printed again.
 */
export function memberStand(db: Db, order: OrderRow): MemberStand {
  const { id: order_id, closed_at } = order;
  const ids = db.list(payments, { order_id, method: 'stored_value' }).map(({ id }) => id);
  // Of a bill that was paid ahead, a part may have gone back as it was closed.
  const last = db
    .list(storedValueMoves, { payment_id: ids })
    .findLast(({ kind, created_at }) => kind === 'spend' || (closed_at && created_at >= closed_at));
  const topUp = topUpOf(db, order);
  const { earned, pending, customerId } = pointsOf(db, order);
  return {
    stored_value: last && { balance: balanceAfter(db, last) },
    top_up: topUp && {
      before: balanceAfter(db, topUp) - topUp.amount_minor,
      paid: topUp.paid_minor,
      bonus: topUp.amount_minor - topUp.paid_minor,
      after: balanceAfter(db, topUp),
    },
    points:
      customerId && order.earn_rate && closed_at
        ? { earned, pending, balance: pointsAt(db, customerId, lastChange(db, order_id, closed_at)) }
        : undefined,
  };
}

const lastChange = (db: Db, order_id: string, closedAt: string): string => {
  const changes = [...db.list(refunds, { order_id }), ...db.list(pointMoves, { order_id })];
  return [closedAt, ...changes.map(({ created_at }) => created_at)].sort().at(-1)!;
};

const pointsAt = (db: Db, customer: string, at: string): number =>
  db.select<{ sum: number }>(
    `SELECT COALESCE(SUM(points), 0) AS sum FROM point_moves WHERE customer_id = :customer AND created_at <= :at`,
    { customer, at },
  )[0]!.sum;
