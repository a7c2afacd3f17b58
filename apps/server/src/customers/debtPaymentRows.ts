import { addAmounts } from '@meradin/domain/money/amounts';
import { Amount, Id, IdOf, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { heldFor, paymentsOf } from '../bills/money.ts';
import { type OrderRow, orders, payments } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { debts } from './debts.ts';

/** Money that came later for what somebody owed, and the order that records it. */
export const debtPayments = table(
  'debt_payments',
  Type.Object({
    id: Id,
    debt_id: IdOf('debts'),
    order_id: IdOf('orders'),
    amount_minor: Amount,
    created_at: Time,
  }),
  { indexes: [['debt_id'], ['order_id']] },
);

/** The sale whose debt the order has paid. */
export function settledDebt(db: Db, { id }: OrderRow): OrderRow | undefined {
  const payment = db.first(debtPayments, { order_id: id });
  const debt = payment && db.find(debts, payment.debt_id);
  return debt && db.find(orders, debt.source_order_id);
}

/** Whoever owes a sale that goes by another name: somebody has taken it over for them. */
export function debtorName(
  { customer_name }: Pick<OrderRow, 'customer_name'>,
  owing: readonly ({ name: string } | undefined)[],
): string | undefined {
  return owing.find((member) => member && member.name !== customer_name)?.name;
}

/** What has come for the debt that a sale ended with. */
export const paidOfDebt = (db: Db, { id }: OrderRow): { created_at: string; amount: number }[] =>
  db
    .list(debts, { source_order_id: id })
    .flatMap((debt) => db.list(debtPayments, { debt_id: debt.id }))
    .filter(({ order_id }) => db.get(orders, order_id).status === 'closed')
    .map(({ created_at, amount_minor: amount }) => ({ created_at, amount }));

/**
 * A settlement that was taken back leaves the debt as it was before. Whoever has returned the goods has that money
 * already, and must not owe for them.
 */
export function oweAgain({ db, isFromQueue }: BusinessCall, order: OrderRow): void {
  if (order.kind !== 'debt_settlement') return;
  for (const { debt_id, amount_minor } of db.list(debtPayments, { order_id: order.id })) {
    const debt = db.get(debts, debt_id);
    const paid_minor = Math.max(0, debt.paid_minor - amount_minor);
    const sale = db.get(orders, debt.source_order_id);
    const held = heldFor(db, sale);
    const isReturned =
      held < addAmounts(paymentsOf(db.list(payments, { order_id: sale.id })).map(({ amount }) => amount));
    if (isReturned && debt.amount_minor - paid_minor > held && !isFromQueue) {
      refuse(422, 'refund_nothing_to_return');
    }
    db.update(debts, debt.id, { paid_minor });
  }
}
