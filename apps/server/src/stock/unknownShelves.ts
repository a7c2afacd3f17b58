import type { Db } from '../core/store/store.ts';
import { dayBegan } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { rounded } from './figures.ts';
import { LATER, movesOf, sumOf } from './past.ts';

/**
 * Of a "level" that nobody has counted: something had left before the first delivery came, or more has left than came. So
 * others lay there, and nobody knows how many are left.
 */
export const IS_UNKNOWN = `COALESCE(level.awaits_count AND (level.had_others OR CAST(level.quantity AS REAL) < 0 OR (
  SELECT quantity FROM stock_moves WHERE outlet_id = level.outlet_id AND item_variant_id = level.item_variant_id
    AND kind = 'opening' ORDER BY at DESC LIMIT 1) > 0), 0)`;

interface Shelf {
  id: string;
  outlet_id: string;
  item_variant_id: string;
  quantity: string;
  awaits_count?: boolean | null;
}

export const isUnknown = (db: Db, { id, awaits_count }: Shelf): boolean =>
  awaits_count === true &&
  db.select(`SELECT id FROM stock_levels level WHERE id = :id AND ${IS_UNKNOWN}`, { id }).length > 0;

/**
 * Whether more had left than came when the day began on which others come. What was only sold today may have come with them:
 * somebody writes down in the evening what came in the morning. So may what was sold of yesterday's delivery that was set to
 * nothing, as its date was wrong, and is received again.
 */
export function hadOthers(db: Db, level: Shelf, at: string): boolean {
  if (!level.awaits_count || Number(level.quantity) >= 0) return false;
  const outlet = db.get(outlets, level.outlet_id);
  const today = { ...level, at: dayBegan(outlet, at), turn: 0 };
  if (Number(level.quantity) >= sumOf(db, today, LATER).quantity) return false;
  const yesterday = { ...today, at: dayBegan(outlet, new Date(Date.parse(today.at) - 1).toISOString()) };
  const [last] = movesOf(db, yesterday, `${LATER} AND kind = 'received' ORDER BY at DESC, turn DESC LIMIT 1`);
  if (last?.quantity !== 0) return true;
  // One that was typed twice is set to nothing, too: what was sold then lay there before.
  return rounded(Number(level.quantity) - sumOf(db, last, LATER).quantity) > 0;
}
