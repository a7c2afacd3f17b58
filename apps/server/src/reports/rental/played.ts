import type { Db } from '../../core/store/store.ts';
import { type SalesSpan, selectSold } from '../soldWithin.ts';

/** A game whose bill was paid within the span. */
export interface Played {
  id: string;
  table_id: string;
  outlet_id: string;
  started_by: string | null;
  started_at: number;
  stopped_at: number;
  minutes: number;
  /** Past what a package or a ticket had paid for. */
  overtime: number;
  discount: number;
}

const detail = (name: string) => `(l.rental_detail ->> '$.${name}')`;

export const playedWithin = (db: Db, span: SalesSpan): Played[] =>
  selectSold<Played>(
    db,
    span,
    `SELECT s.id, s.table_id, s.outlet_id, s.started_by, s.started_at, s.stopped_at,
      COALESCE(MAX(${detail('playedMinutes')}), (s.stopped_at - s.started_at) / 60) AS minutes,
      COALESCE(MAX(COALESCE(${detail('overtimeMinutes')}, ${detail('billedMinutes')} - ${detail('packageMinutes')})), 0) AS overtime,
      -SUM(l.line_total * (l.line_kind = 'time_adjust')) AS discount
    FROM sold o CROSS JOIN order_items l
        ON l.order_id = o.id AND l.kitchen_state <> 'cancelled' AND l.rental_session_id IS NOT NULL
      JOIN rental_sessions s ON s.id = l.rental_session_id
    WHERE s.stopped_at IS NOT NULL GROUP BY s.id`,
  );
