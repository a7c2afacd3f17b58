import { addAmounts } from '@meradin/domain/money/amounts';
import { addDays, businessDayStart, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { PreorderDeposits } from '@meradin/wire/shift/shiftSections';
import { type OrderRow, orders, type PaymentRow, payments } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { selectSold } from '../reports/soldWithin.ts';
import { OPEN_STATES, titipanStates } from '../titipan/rows.ts';

const amounts = (rows: readonly PaymentRow[]) => addAmounts(rows.map(({ amount }) => amount));
const countOf = (rows: readonly PaymentRow[]) => new Set(rows.map(({ order_id }) => order_id)).size;

/** What became of money paid ahead for ordered goods, by what was paid and what was sold meanwhile. */
export function depositMoves(
  db: Db,
  moved: readonly PaymentRow[],
  sold: readonly OrderRow[],
): PreorderDeposits {
  const ids = [...new Set(moved.map(({ order_id }) => order_id))];
  const ordered = new Set(db.list(orders, { id: ids, titipan: 'preorder' }).map(({ id }) => id));
  const own = moved.filter(({ order_id }) => ordered.has(order_id));
  const received = own.filter(({ deposit, amount }) => deposit && amount > 0);
  const back = own.filter(({ amount }) => amount < 0);

  const ended = sold.filter(({ titipan }) => titipan === 'preorder');
  const states = db.list(titipanStates, { id: ended.map(({ id }) => id) });
  const fetched = new Set(states.filter(({ status }) => status === 'collected').map(({ id }) => id));
  const applied = db
    .list(payments, { order_id: [...fetched] })
    .filter(({ deposit, amount }) => deposit && amount > 0);
  const kept = ended.filter(({ id, grand_total }) => !fetched.has(id) && grand_total > 0);
  return {
    ...{ received_count: countOf(received), received_minor: amounts(received) },
    ...{ applied_count: countOf(applied), applied_minor: amounts(applied) },
    ...{ handed_back_count: countOf(back), handed_back_minor: -amounts(back) },
    forfeited_count: kept.length,
    forfeited_minor: addAmounts(kept.map(({ grand_total }) => grand_total)),
  };
}

interface Sum {
  count: number;
  amount_minor: number;
}

export interface HeldDeposits {
  /** Paid for goods that nobody has fetched yet. */
  held: Sum;
  /** What customers get back: their goods can't be had, or they paid too much for what they fetched. */
  to_return: Sum;
}

/** Other people's money that an outlet has right now. */
export function heldDeposits(db: Db, outletId: string): HeldDeposits {
  const own = { outlet_id: outletId, kind: 'preorder' } as const;
  const open = db.list(titipanStates, { ...own, status: OPEN_STATES });
  const paid = new Map<string, number>();
  for (const { order_id, amount } of db.list(payments, { order_id: open.map(({ id }) => id) }))
    paid.set(order_id, (paid.get(order_id) ?? 0) + amount);
  const gone = open.filter(({ unavailable_at }) => unavailable_at !== null);
  const over = db.list(titipanStates, { ...own, owes_back: true });
  return {
    held: sumOf([...paid.values()]),
    to_return: sumOf([
      ...gone.map(({ id }) => paid.get(id) ?? 0),
      ...over.map(({ overpaid_kept_minor }) => overpaid_kept_minor),
    ]),
  };
}

function sumOf(all: readonly number[]): Sum {
  const some = all.filter((amount) => amount > 0);
  return { count: some.length, amount_minor: addAmounts(some) };
}

/** Money paid ahead for ordered goods on some days, both ends counted, and what is held of it now. */
export function preorderFigures(
  db: Db,
  outlet: Outlet,
  from: string,
  to: string,
): PreorderDeposits & HeldDeposits {
  const clock = outletClock(outlet);
  const moved = db.select<{ id: string }>(
    `SELECT payments.id FROM payments JOIN orders ON orders.id = payments.order_id
    WHERE processed_at >= :from AND processed_at < :until AND outlet_id = :outlet AND titipan = 'preorder'`,
    {
      ...{ outlet: outlet.id, from: businessDayStart(from, clock).toISOString() },
      until: businessDayStart(addDays(to, 1), clock).toISOString(),
    },
  );
  const sold = selectSold<{ id: string }>(db, { outlets: [outlet], from, to }, 'SELECT id FROM sold');
  const idsOf = (rows: readonly { id: string }[]) => rows.map(({ id }) => id);
  return {
    ...depositMoves(
      db,
      db.list(payments, { id: idsOf(moved) }),
      db.list(orders, { id: idsOf(sold), titipan: 'preorder' }),
    ),
    ...heldDeposits(db, outlet.id),
  };
}
