import { Amount, Id, Nullable, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import type { BusinessCall } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { paidFor } from './money.ts';
import { type OrderRow, orders } from './rows.ts';

/**
 * What guests have paid beyond their bill, since two tills were paid for the same. No till could know it then: the money
 * stays theirs, and counts for no sale, until somebody gives it back.
 */
export const overpaidBills = table(
  'overpaid_bills',
  Type.Object({ id: Id, outlet_id: Id, amount: Amount, returned_at: Nullable(Time) }),
  { indexes: [['outlet_id', 'returned_at']] },
);

/** Answers how much a bill was paid beyond what it came to. */
export function keepOverpaid(db: Db, { id }: OrderRow): number {
  const order = db.get(orders, id);
  const amount = paidFor(db, order) - order.grand_total - (order.change_kept_minor ?? 0);
  if (amount <= 0) return 0;
  db.insert(overpaidBills, { id: order.id, outlet_id: order.outlet_id, amount, returned_at: null });
  return amount;
}

/** What its guests haven't had back yet. */
export function overpaidFor(db: Db, { id }: Pick<OrderRow, 'id'>): number {
  const found = db.find(overpaidBills, id);
  return found && !found.returned_at ? found.amount : 0;
}

/** They have it back, alone or with all that they paid. */
export function endOverpaid({ db, now }: Pick<BusinessCall, 'db' | 'now'>, order: OrderRow, at = now): void {
  if (overpaidFor(db, order) > 0) db.update(overpaidBills, order.id, { returned_at: at });
}
