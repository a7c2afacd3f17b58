import type { Db } from '../core/store/store.ts';

/** Somebody has looked into the drawer, and counted: at the end of the shift with this id, or when that one began. */
export interface Look {
  id: string;
  by: 'count' | 'opening';
  at: string;
}

/** Whoever looked first after something had moved has seen it. */
export const firstLook = (db: Db, outlet: string, at: string): Look | undefined =>
  db.select<Look>(
    `SELECT id, 'count' AS "by", closed_at AS at FROM shifts
    WHERE outlet_id = :outlet AND closed_at >= :at AND counted_cash IS NOT NULL AND NOT cash_count_skipped
    UNION ALL SELECT id, 'opening', opened_at FROM shifts WHERE outlet_id = :outlet AND opened_at > :at
    ORDER BY 3 LIMIT 1`,
    { outlet, at },
  )[0];

/** When somebody had looked before. */
export const lookBefore = (db: Db, outlet: string, at: string): string =>
  db.select<{ at: string | null }>(
    `SELECT MAX(at) AS at FROM (
      SELECT closed_at AS at FROM shifts
      WHERE outlet_id = :outlet AND closed_at < :at AND counted_cash IS NOT NULL AND NOT cash_count_skipped
      UNION ALL SELECT opened_at FROM shifts WHERE outlet_id = :outlet AND opened_at < :at
    )`,
    { outlet, at },
  )[0]?.at ?? '';
