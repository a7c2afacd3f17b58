import type { Db } from '../core/store/store.ts';
import { addToBatch } from './batches.ts';
import { bookMove, type NewMove } from './ledger.ts';

/** Goods go from one shelf to that of another outlet, with their batches and at the same cost. */
export function carry(
  db: Db,
  { quantity, pieces, unit_cost_micros, ...from }: Omit<NewMove, 'kind' | 'cost_source'>,
  outlet_id: string,
): void {
  const to = { ...from, outlet_id };
  const out = { quantity: -quantity, pieces: pieces && -pieces };
  const parts = bookMove(db, { ...from, ...out, kind: 'transfer_out' });
  const cost = unit_cost_micros ? { unit_cost_micros } : {};
  bookMove(db, { ...to, ...cost, kind: 'transfer_in', quantity, pieces });
  for (const { batch, quantity: moved } of parts) addToBatch(db, to, batch, moved);
}
