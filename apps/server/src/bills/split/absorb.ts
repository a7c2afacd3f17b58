import { refuse } from '../../core/refusal.ts';
import { debts } from '../../customers/debts.ts';
import { type Ending, moveCharges } from '../../payment/qrisCharges.ts';
import { moveSessions } from '../../rental/onBill.ts';
import { changeOrder, LINES_CHANGED } from '../announce.ts';
import { type OrderRow, orderItems, orderNotes, payments } from '../rows.ts';

/** Of a bill that guests pay separately, each has taken a share of the discounts along. */
export const canAbsorb = (target: OrderRow, source: OrderRow): boolean =>
  ![source, target].some(({ split_locked }) => split_locked) &&
  source.id !== target.id &&
  source.outlet_id === target.outlet_id;

/** Puts everything that stands on one bill onto another: lines, money and notes. */
export function absorb(call: Ending, target: OrderRow, source: OrderRow): void {
  const { db } = call;
  if (!canAbsorb(target, source)) refuse(422, 'orders_not_mergeable');
  const from = { order_id: source.id };
  const to = { order_id: target.id };
  for (const { id } of db.list(orderItems, from)) db.update(orderItems, id, to);
  for (const { id } of db.list(payments, from)) db.update(payments, id, to);
  for (const { id } of db.list(orderNotes, from)) db.update(orderNotes, id, to);
  for (const { id } of db.list(debts, { source_order_id: source.id }))
    db.update(debts, id, { source_order_id: target.id });
  moveCharges(call, source.id, target.id);
  moveSessions(call, source, target.id);
  changeOrder(call, source, { status: 'merged', merged_into: target.id });
  changeOrder(call, target, {
    status: db.first(payments, to) ? 'partial_paid' : 'open',
    guest_count: (target.guest_count ?? 0) + (source.guest_count ?? 0) || null,
    ...LINES_CHANGED,
  });
}
