import { addAmounts } from '@meradin/domain/money/amounts';
import { type OrderRow, orders, type PaymentRow, payments } from '../bills/rows.ts';
import type { ShiftMoney } from '../shift/shiftMoney.ts';
import type { ShiftSection } from '../shift/shiftSections.ts';
import { titipanStates } from '../titipan/rows.ts';

const amounts = (rows: readonly PaymentRow[]) => addAmounts(rows.map(({ amount }) => amount));
const countOf = (rows: readonly PaymentRow[]) => new Set(rows.map(({ order_id }) => order_id)).size;

/** What was paid ahead for ordered goods, and what became of it: that money is in the drawer before anything is sold. */
export function preorderDeposits(
  { db, shift, payments: moved }: ShiftMoney,
  sold: readonly OrderRow[],
): ShiftSection {
  if (!db.first(titipanStates, { outlet_id: shift.outlet_id, kind: 'preorder' })) return {};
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
  if (received.length + back.length + applied.length + kept.length === 0) return {};
  return {
    fields: {
      preorder_deposits: {
        ...{ received_count: countOf(received), received_minor: amounts(received) },
        ...{ applied_count: countOf(applied), applied_minor: amounts(applied) },
        ...{ handed_back_count: countOf(back), handed_back_minor: -amounts(back) },
        forfeited_count: kept.length,
        forfeited_minor: addAmounts(kept.map(({ grand_total }) => grand_total)),
      },
    },
  };
}
