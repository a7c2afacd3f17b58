import { addAmounts } from '@meradin/domain/money/amounts';
import { Amount, Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import type { BusinessCall } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { paidFor } from './money.ts';
import { type OrderRow, orders } from './rows.ts';

/**
 * What guests have paid beyond their bill, since two tills were paid for the same. No till could know it then: the money
 * stays theirs, and counts for no sale, until somebody gives it back. It is what came last of all that the bill was paid.
 */
export const overpaidBills = table(
  'overpaid_bills',
  Type.Object({
    id: Id,
    order_id: IdOf('orders'),
    outlet_id: IdOf('outlets'),
    amount: Amount,
    returned_at: Nullable(Time),
  }),
  {
    indexes: [['order_id'], ['outlet_id', 'returned_at']],
    steps: {
      'a bill may be overpaid more than once': "UPDATE overpaid_bills SET order_id = id WHERE order_id = ''",
    },
  },
);

/** Answers how much a bill was paid beyond what it came to. */
export function keepOverpaid(db: Db, { id }: OrderRow): number {
  const order = db.get(orders, id);
  const due = order.grand_total + (order.change_kept_minor ?? 0);
  return addOverpaid(db, order, paidFor(db, order) - due - overpaidFor(db, order));
}

export function addOverpaid(db: Db, { id, outlet_id }: OrderRow, amount: number): number {
  if (amount <= 0) return 0;
  db.insert(overpaidBills, { order_id: id, outlet_id, amount });
  return amount;
}

/** What its guests haven't had back yet. */
export const overpaidFor = (db: Db, { id }: Pick<OrderRow, 'id'>): number =>
  addAmounts(db.list(overpaidBills, { order_id: id, returned_at: null }).map(({ amount }) => amount));

/** They have it back, alone or with all that they paid. */
export function endOverpaid({ db, now }: Pick<BusinessCall, 'db' | 'now'>, order: OrderRow, at = now): void {
  for (const { id } of db.list(overpaidBills, { order_id: order.id, returned_at: null }))
    db.update(overpaidBills, id, { returned_at: at });
}
