import { addAmounts } from '@meradin/domain/money/amounts';
import { groups } from '../core/groups.ts';
import type { PaymentRow } from './rows.ts';

/** Without what went from one order to others that took its place: no hand has moved it. */
export function movedMoney(rows: readonly PaymentRow[]): PaymentRow[] {
  const byId = new Map(rows.map((row) => [row.id, row]));
  const firstOf = (row: PaymentRow): PaymentRow => {
    const before = byId.get(row.carries_payment_id ?? '');
    return before ? firstOf(before) : row;
  };
  const still = new Set<string>();
  for (const [, same] of groups(rows, (row) => firstOf(row).id)) {
    const isOneWay = same.every(({ method }) => method === same[0]!.method);
    if (same.length > 1 && isOneWay && addAmounts(same.map(({ amount }) => amount)) === 0)
      for (const { id } of same) still.add(id);
  }
  return rows.filter(({ id }) => !still.has(id));
}
