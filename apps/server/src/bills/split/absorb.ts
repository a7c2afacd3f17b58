import { refuse } from '../../core/refusal.ts';
import { type Ending, moveCharges } from '../../payment/qrisCharges.ts';
import { billMinimum } from '../../rental/minimum.ts';
import { leaveWithBill, moveSessions } from '../../rental/onBill.ts';
import { changeOrder } from '../announce.ts';
import { type OrderRow, orders, payments } from '../rows.ts';
import { bringBelongings } from './belongings.ts';
import { joinBills } from './joinBills.ts';

export const canAbsorb = (target: OrderRow, source: OrderRow): boolean =>
  source.id !== target.id && source.outlet_id === target.outlet_id;

/** Puts everything that stands on one bill onto another: lines, money, notes and promises. */
export function absorb(call: Ending, target: OrderRow, source: OrderRow): void {
  const { db } = call;
  if (!canAbsorb(target, source)) refuse(422, 'orders_not_mergeable');
  const { id: _id, updated_at: _updated, ...joined } = joinBills(db, target, source);
  bringAll(call, source, target.id);
  const all = changeOrder(call, target, {
    ...joined,
    status: db.first(payments, { order_id: target.id }) ? 'partial_paid' : 'open',
  });
  leaveWithBill(call, all);
  billMinimum(call, target.id);
}

/** Whatever belongs to a bill belongs to that other one from now on, which its guests share. */
export function bringAll(call: Ending, source: OrderRow, targetId: string): void {
  const { db } = call;
  bringBelongings(db, source.id, targetId);
  // Whoever has paid their own part did so at the table that is one now.
  for (const { id } of db.list(orders, { split_from: source.id }))
    db.update(orders, id, { split_from: id === targetId ? null : targetId });
  moveCharges(call, source.id, targetId);
  moveSessions(call, source, targetId);
  changeOrder(call, source, { status: 'merged', merged_into: targetId });
}
