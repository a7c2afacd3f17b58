import { Amount, Id, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { type OrderRow, orders } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { debts } from './debts.ts';

/** Money that came later for what somebody owed, and the order that records it. */
export const debtPayments = table(
  'debt_payments',
  Type.Object({ id: Id, debt_id: Id, order_id: Id, amount_minor: Amount, created_at: Time }),
  { indexes: [['debt_id'], ['order_id']] },
);

/** The sale whose debt the order has paid. */
export function settledDebt(db: Db, { id }: OrderRow): OrderRow | undefined {
  const payment = db.first(debtPayments, { order_id: id });
  const debt = payment && db.find(debts, payment.debt_id);
  return debt && db.find(orders, debt.source_order_id);
}

/** A settlement that was taken back leaves the debt as it was before. */
export function oweAgain(db: Db, order: OrderRow): void {
  if (order.kind !== 'debt_settlement') return;
  for (const { debt_id, amount_minor } of db.list(debtPayments, { order_id: order.id })) {
    const debt = db.get(debts, debt_id);
    db.update(debts, debt.id, { paid_minor: Math.max(0, debt.paid_minor - amount_minor) });
  }
}
