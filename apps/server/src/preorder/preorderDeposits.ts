import { movedMoney } from '../bills/movedMoney.ts';
import type { OrderRow } from '../bills/rows.ts';
import type { ShiftMoney } from '../shift/shiftMoney.ts';
import type { ShiftSection } from '../shift/shiftSection.ts';
import { titipanStates } from '../titipan/rows.ts';
import { depositMoves } from './preorderFigures.ts';

/** What was paid ahead for ordered goods, and what became of it: that money is in the drawer before anything is sold. */
export function preorderDeposits(
  { db, shift, payments }: ShiftMoney,
  sold: readonly OrderRow[],
): ShiftSection {
  const { outlet_id: outlet } = shift;
  // In no order: where there are none, `first` would look through all that a laundry has ever taken in.
  const some = db.where(titipanStates, "outlet_id = :outlet AND kind = 'preorder' LIMIT 1", { outlet });
  if (some.length === 0) return {};
  const preorder_deposits = depositMoves(db, movedMoney(payments), sold);
  const { received_count, applied_count, handed_back_count, forfeited_count } = preorder_deposits;
  const hasMoved = received_count + applied_count + handed_back_count + forfeited_count > 0;
  return hasMoved ? { fields: { preorder_deposits } } : {};
}
