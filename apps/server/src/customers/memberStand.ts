import type { MemberStand } from '@meradin/wire/customers/points';
import { type OrderRow, payments } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { pointsOf } from './earnedPoints.ts';
import { balanceAfter, storedValueMoves } from './storedValueRows.ts';

/** What a sale has left its member with. It says the same when the receipt is printed again later. */
export function memberStand(db: Db, order: OrderRow): MemberStand {
  const ids = db.list(payments, { order_id: order.id, method: 'stored_value' }).map(({ id }) => id);
  // Of a bill that was paid ahead, a part may have gone back as it was closed.
  const spent = db
    .list(storedValueMoves, { payment_id: ids })
    .findLast(({ kind, created_at }) => kind === 'spend' || created_at === order.closed_at);
  const { earned, pending, customerId } = pointsOf(db, order);
  return {
    stored_value: spent && { balance: balanceAfter(db, spent) },
    points:
      customerId && order.earn_rate && order.closed_at
        ? { earned, pending, balance: pointsAt(db, customerId, order.closed_at) }
        : undefined,
  };
}

const pointsAt = (db: Db, customer: string, at: string): number =>
  db.select<{ sum: number }>(
    `SELECT COALESCE(SUM(points), 0) AS sum FROM point_moves WHERE customer_id = :customer AND created_at <= :at`,
    { customer, at },
  )[0]!.sum;
