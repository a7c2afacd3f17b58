import { addAmounts } from '@meradin/domain/money/amounts';
import type { WaiterSum } from '@meradin/wire/shift/shiftSections';
import type { OrderRow } from '../bills/rows.ts';
import { users } from '../core/identity.ts';
import { paidTotal, type ShiftMoney } from './shiftMoney.ts';
import type { ShiftSection } from './shiftSection.ts';

/** What each waiter has brought in: those with an account, and those with a code of their own. */
export function waiterSums({ db }: ShiftMoney, sold: readonly OrderRow[]): ShiftSection {
  const people = new Map(db.list(users).map((user) => [user.id, user]));
  const sales = new Map<string, { name: string; orders: OrderRow[] }>();
  for (const order of sold) {
    const id = order.waiter_label ?? order.opened_by_user_id ?? '';
    const opener = people.get(id);
    const isWaiter = (order.opened_as ?? opener?.role) === 'waiter';
    const name = order.waiter_label ?? (isWaiter ? opener?.display_name : undefined);
    if (name === undefined) continue;
    const known = sales.get(id);
    if (known) known.orders.push(order);
    else sales.set(id, { name, orders: [order] });
  }
  const by_waiter: WaiterSum[] = [...sales.values()]
    .map(({ name, orders }) => ({
      waiter_name: name,
      tx_count: orders.length,
      gross_minor: addAmounts(orders.map(paidTotal)),
    }))
    .sort((a, b) => b.gross_minor - a.gross_minor);
  return by_waiter.length > 0 ? { fields: { by_waiter } } : {};
}
