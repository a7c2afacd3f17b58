import { addAmounts } from '@meradin/domain/money/amounts';
import type { PreorderDeposits } from '@meradin/wire/shift/shiftSections';
import { returnsSale } from '../bills/returnsSale.ts';
import { type OrderRow, orders, type PaymentRow, payments } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { OPEN_STATES, titipanStates } from '../titipan/rows.ts';

const amounts = (rows: readonly PaymentRow[]) => addAmounts(rows.map(({ amount }) => amount));

/** What became of money paid ahead for ordered goods, by what was paid and what was sold meanwhile. */
export function depositMoves(
  db: Db,
  moved: readonly PaymentRow[],
  sold: readonly OrderRow[],
): PreorderDeposits {
  const ids = [...new Set(moved.map(({ order_id }) => order_id))];
  const ordered = new Map(
    [...db.list(orders, { id: ids, titipan: 'preorder' }), ...sold].map((order) => [order.id, order]),
  );
  /** What came after the goods had left was no deposit. */
  const isAhead = ({ deposit, amount, order_id, processed_at }: PaymentRow) =>
    deposit && amount > 0 && processed_at <= (ordered.get(order_id)?.closed_at ?? processed_at);
  const own = moved.filter(({ order_id }) => ordered.get(order_id)?.titipan === 'preorder');
  const received = own.filter(isAhead);
  /** Its sale was taken back by the shift that had made it: what was paid ahead went back unused. */
  const isUnused = ({ order_id, shift_id, returns_payment_id }: PaymentRow) => {
    const order = ordered.get(order_id);
    const paid = db.find(payments, returns_payment_id);
    return order?.status === 'voided' && order.sold_shift_id === shift_id && paid && isAhead(paid);
  };
  const back = own.filter(
    (payment) => payment.amount < 0 && (!returnsSale(db, payment) || isUnused(payment)),
  );
  // What came before the rest was paid with the same deposit.
  const roots = new Map(
    db.list(titipanStates, { id: ids }).map(({ id, split_root }) => [id, split_root ?? id]),
  );
  const countOf = (rows: readonly PaymentRow[], orderOf = (id: string) => id) =>
    new Set(rows.map(({ order_id }) => orderOf(order_id))).size;

  const ended = sold.filter(({ titipan }) => titipan === 'preorder');
  const states = db.list(titipanStates, { id: ended.map(({ id }) => id) });
  const fetched = new Set(states.filter(({ status }) => status === 'collected').map(({ id }) => id));
  const applied = db.list(payments, { order_id: [...fetched] }).filter(isAhead);
  const kept = ended.filter(({ id, grand_total }) => !fetched.has(id) && grand_total > 0);
  return {
    received_count: countOf(received, (id) => roots.get(id) ?? id),
    received_minor: amounts(received),
    applied_count: countOf(applied),
    applied_minor: amounts(applied),
    handed_back_count: countOf(back),
    handed_back_minor: -amounts(back),
    forfeited_count: kept.length,
    forfeited_minor: addAmounts(kept.map(({ grand_total }) => grand_total)),
  };
}

/** What customers get back: their goods can't be had, or they paid too much for what they fetched. */
export function moneyToReturn(db: Db, outletId: string): { count: number; amount_minor: number } {
  const own = { outlet_id: outletId, kind: 'preorder' } as const;
  const gone = db
    .list(titipanStates, { ...own, status: OPEN_STATES })
    .filter(({ unavailable_at }) => unavailable_at !== null);
  const paid = new Map<string, number>();
  for (const { order_id, amount } of db.list(payments, { order_id: gone.map(({ id }) => id) }))
    paid.set(order_id, (paid.get(order_id) ?? 0) + amount);
  const over = db.list(titipanStates, { ...own, owes_back: true });
  const owed = [...paid.values(), ...over.map(({ overpaid_kept_minor }) => overpaid_kept_minor)].filter(
    (amount) => amount > 0,
  );
  return { count: owed.length, amount_minor: addAmounts(owed) };
}
