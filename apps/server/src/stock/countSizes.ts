import type { Db } from '../core/store/store.ts';
import { bookCount, bookMove, levelOf, stockLevels } from './ledger.ts';

interface Counted {
  item_variant_id: string;
  counted: number;
}

/**
 * How many there are of each new size. Where the goods were counted as one until now, the new sizes take theirs from that
 * "whole": nothing has come, and nothing is lost. What somebody says is left of it stays.
 */
export function countSizes(
  db: Db,
  counts: readonly Counted[],
  { outlet_id, whole, at }: { outlet_id: string; whole: string | undefined; at: string },
): void {
  const source_id = crypto.randomUUID();
  const kept = counts.find(({ item_variant_id }) => item_variant_id === whole);
  for (const { item_variant_id, counted } of counts.filter((count) => count !== kept)) {
    const there = whole ? levelOf(db, { outlet_id, item_variant_id: whole }) : undefined;
    const quantity = Math.min(counted, Math.max(0, Number(there?.quantity ?? 0) - (kept?.counted ?? 0)));
    if (whole && quantity > 0) {
      const cost = there?.avg_micros ? { unit_cost_micros: there.avg_micros } : {};
      const move = { outlet_id, at, source_id, ...cost };
      bookMove(db, { ...move, item_variant_id: whole, kind: 'transfer_out', quantity: -quantity });
      bookMove(db, { ...move, item_variant_id, kind: 'transfer_in', quantity });
    }
    bookCount(db, { outlet_id, item_variant_id, counted, at, source_id });
  }
  if (kept) bookCount(db, { outlet_id, ...kept, at, source_id });
}

/** At outlets that nobody has counted now, all that lies there goes on as the first size until somebody does. */
export function awaitCounts(db: Db, absorbed: string, counted: string | undefined): void {
  for (const { id, outlet_id } of db.list(stockLevels, { item_variant_id: absorbed }))
    if (outlet_id !== counted) db.update(stockLevels, id, { awaits_count: true });
}
