import type { Db } from '../core/store/store.ts';
import { addToBatch } from './batches.ts';
import { bookMove, levelOf, type NewMove } from './ledger.ts';
import { costNow } from './unitCosts.ts';

/**
 * Goods go from one shelf to that of another outlet, with their batches. They arrive at the cost at which they have left,
 * whatever the same goods cost there.
 */
export function carry(
  db: Db,
  { quantity, pieces, unit_cost_micros, batch_id, ...from }: Omit<NewMove, 'kind' | 'cost_source'>,
  outlet_id: string,
): void {
  const to = { ...from, outlet_id };
  const out = { quantity: -quantity, pieces: pieces && -pieces };
  const cost = { ...costNow(db, from, levelOf(db, from)), ...(unit_cost_micros && { unit_cost_micros }) };
  const parts = bookMove(db, { ...from, ...cost, ...out, kind: 'transfer_out', batch_id });
  bookMove(db, { ...to, ...cost, kind: 'transfer_in', quantity, pieces });
  for (const { batch, quantity: moved } of parts) addToBatch(db, to, batch, moved);
}
