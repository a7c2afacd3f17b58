import type { Db } from '../../core/store/store.ts';
import { type SalesSpan, selectSold } from '../soldWithin.ts';

/** A game that was paid within the span, or begun to be: friends may pay apart, one before and one after midnight. */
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
      JOIN places ON places.id = o.outlet_id
    WHERE s.stopped_at IS NOT NULL AND NOT EXISTS (
      SELECT 1 FROM orders before JOIN order_items own ON own.order_id = before.id
      WHERE (before.id = s.order_id OR before.split_from = s.order_id) AND before.status = 'closed'
        AND before.closed_at < places.from_at AND own.rental_session_id = s.id AND own.kitchen_state <> 'cancelled')
    GROUP BY s.id`,
  );
