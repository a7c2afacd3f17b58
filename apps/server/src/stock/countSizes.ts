import type { Db } from '../core/store/store.ts';
import { bookCount, bookMove, levelOf, stockLevels } from './ledger.ts';

/**
 * How many there are of each new size. Where the goods were counted as one until now, the others take theirs from what
 * the first size has taken over: nothing has come, and nothing is lost.
 */
export function countSizes(
  db: Db,
  counts: readonly { item_variant_id: string; counted: number }[],
  { outlet_id, absorbed, at }: { outlet_id: string; absorbed: string | undefined; at: string },
): void {
  const source_id = crypto.randomUUID();
  const isFirst = ({ item_variant_id }: { item_variant_id: string }) => item_variant_id === absorbed;
  for (const { item_variant_id, counted } of counts.filter((count) => !isFirst(count))) {
    const whole = absorbed ? levelOf(db, { outlet_id, item_variant_id: absorbed }) : undefined;
    const quantity = Math.min(counted, Math.max(0, Number(whole?.quantity ?? 0)));
    if (absorbed && quantity > 0) {
      const cost = whole?.avg_micros ? { unit_cost_micros: whole.avg_micros } : {};
      const move = { outlet_id, at, source_id, ...cost };
      bookMove(db, { ...move, item_variant_id: absorbed, kind: 'transfer_out', quantity: -quantity });
      bookMove(db, { ...move, item_variant_id, kind: 'transfer_in', quantity });
    }
    bookCount(db, { outlet_id, item_variant_id, counted, at, source_id });
  }
  for (const { item_variant_id, counted } of counts.filter(isFirst))
    bookCount(db, { outlet_id, item_variant_id, counted, at, source_id });
}

/** At outlets that nobody has counted now, all that lies there goes on as the first size until somebody does. */
export function awaitCounts(db: Db, absorbed: string, counted: string | undefined): void {
  for (const { id, outlet_id } of db.list(stockLevels, { item_variant_id: absorbed }))
    if (outlet_id !== counted) db.update(stockLevels, id, { awaits_count: true });
}
