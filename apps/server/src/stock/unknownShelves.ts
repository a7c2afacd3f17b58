import type { Db } from '../core/store/store.ts';

/**
 * Of a "level" that nobody has counted: something had left before the first delivery came, or more has left than came. So
 * others lay there, and nobody knows how many are left.
 */
export const IS_UNKNOWN = `COALESCE(level.awaits_count AND (CAST(level.quantity AS REAL) < 0 OR (
  SELECT quantity FROM stock_moves WHERE outlet_id = level.outlet_id AND item_variant_id = level.item_variant_id
    AND kind = 'opening' ORDER BY at DESC LIMIT 1) > 0), 0)`;

interface Shelf {
  id: string;
  awaits_count?: boolean | null;
}

export const isUnknown = (db: Db, { id, awaits_count }: Shelf): boolean =>
  awaits_count === true &&
  db.select(`SELECT id FROM stock_levels level WHERE id = :id AND ${IS_UNKNOWN}`, { id }).length > 0;
