import { addAmounts } from '@meradin/domain/money/amounts';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import type { MemberRecord } from './useMemberRecord';

/** What a member has yet to pay, all of it together, and what they have bought here and paid. */
export function memberBills({ debts, bought = [], isOld }: MemberRecord, listed: ListedCustomer) {
  const open = debts?.debts ?? [];
  const owed = new Set(open.map(({ source_order_id }) => source_order_id));
  // They have fetched it already, and pay the rest where they ordered it.
  const short = bought.filter(({ left_unpaid_minor: left = 0 }) => left > 0);
  const paid = bought.filter(
    (order) =>
      order.status === 'closed' &&
      order.kind !== 'saldo_topup' &&
      !owed.has(order.id) &&
      !short.includes(order),
  );
  // Without a connection, the list that led here knows the sum at least.
  const onAccount = debts ? debts.open_total_amount_minor : isOld ? listed.open_debt_amount_minor : 0;
  const owes = onAccount + addAmounts(short.map(({ left_unpaid_minor: left = 0 }) => left));
  return { open, short, paid, owes };
}
