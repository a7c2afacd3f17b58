import type {
  RentalBookingReport,
  RentalBookingRow,
  RentalChangeReport,
  RentalChangeRow,
} from '@meradin/wire/reports/rentalReports';
import type { Db } from '../../core/store/store.ts';
import { type SalesSpan, selectSold } from '../soldWithin.ts';
import { secondsOf } from './staff.ts';

const isoOf = (second: number) => new Date(second * 1000).toISOString();

/** Who had booked a unit for these days, and whether they came. */
export function rentalBookingReport(db: Db, span: SalesSpan): RentalBookingReport {
  const rows = span.outlets.flatMap((outlet) => {
    const { from, to } = secondsOf(span, outlet);
    return db.select<RentalBookingRow>(
      `SELECT r.id, r.outlet_id, r.reserved_for, r.status, r.contact_name, t.code AS unit, COALESCE(r.dp_paid, 0) AS paid_minor
      FROM reservations r JOIN floor_tables t ON t.id = r.table_id
      WHERE r.outlet_id = :outlet AND r.reserved_for >= :from AND r.reserved_for < :to
        -- Only what is rented is booked for some minutes, and it may be a table by now.
        AND (r.duration_minutes IS NOT NULL OR r.table_id IN (SELECT id FROM rental_units))
      ORDER BY r.reserved_for DESC`,
      { outlet: outlet.id, from: isoOf(from), to: isoOf(to) },
    );
  });
  const [kept] = selectSold<{ amount: number }>(
    db,
    span,
    `SELECT COALESCE(SUM(l.line_total), 0) AS amount FROM sold o CROSS JOIN order_items l
      ON l.order_id = o.id AND l.batch_id LIKE 'kept:%' AND l.line_kind = 'time' AND l.kitchen_state <> 'cancelled'`,
  );
  return { rows: rows.map((row) => ({ ...row })), kept_minor: kept?.amount ?? 0 };
}

/** Games whose times somebody changed, or which nobody had to pay for. */
export function rentalChangeReport(db: Db, span: SalesSpan): RentalChangeReport {
  const rows = span.outlets.flatMap((outlet) =>
    db.select<RentalChangeRow>(
      `SELECT e.id, s.outlet_id, e.type AS change, STRFTIME('%Y-%m-%dT%H:%M:%SZ', e.at, 'unixepoch') AS changed_at,
        STRFTIME('%Y-%m-%dT%H:%M:%SZ', s.started_at, 'unixepoch') AS started_at, t.code AS unit,
        COALESCE(users.display_name, '') AS name, COALESCE(e.payload ->> '$.reason', '') AS reason
      FROM rental_events e JOIN rental_sessions s ON s.id = e.session_id
        JOIN floor_tables t ON t.id = s.table_id LEFT JOIN users ON users.id = e.payload ->> '$.by_user_id'
      WHERE s.outlet_id = :outlet AND e.at >= :from AND e.at < :to
        AND e.type IN ('corrected', 'voided', 'player_voided')
      ORDER BY e.at DESC`,
      { outlet: outlet.id, ...secondsOf(span, outlet) },
    ),
  );
  return { rows: rows.map((row) => ({ ...row })) };
}
