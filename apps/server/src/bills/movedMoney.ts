import type { PaymentRow } from './rows.ts';

/** Without what went from one order to another that took its place: no hand has moved it. */
export function movedMoney(rows: readonly PaymentRow[]): PaymentRow[] {
  const byId = new Map(rows.map((row) => [row.id, row]));
  const still = new Set<string>();
  for (const { id, method, amount, carries_payment_id } of rows) {
    const back = byId.get(carries_payment_id ?? '');
    if (back && back.method === method && back.amount === -amount) still.add(id).add(back.id);
  }
  return rows.filter(({ id }) => !still.has(id));
}
