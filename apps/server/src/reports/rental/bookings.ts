/*
 * Answers two questions for a span of days: which bookings fell on them, and which changes to
 * running games deserve a second look. Both go outlet by outlet, since each outlet has its own
 * first and last second, and both take the end as exclusive. Rows are therefore sorted within an
 * outlet, not across outlets. Pauses need a second step, because a row only says when one began
 * and its length comes from the event after it.
 */
import type {
  RentalBookingReport,
  RentalBookingRow,
  RentalChangeReport,
  RentalChangeRow,
} from '@meradin/wire/reports/rentalReports';
import type { Db } from '../../core/store/store.ts';
import { rentalEvents } from '../../rental/rows.ts';
import { type SalesSpan, selectSold } from '../soldWithin.ts';
import { secondsOf } from './staff.ts';

/**
 * Reservations keep their time as ISO text, so the bounds must have the same UTC form for the
 * comparison of strings to be one of moments.
 */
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
  // Kept deposits are counted by the day their bill was sold, not by the day that was booked, so
  // this sum need not match the rows above.
  const [kept] = selectSold<{ amount: number }>(
    db,
    span,
    `SELECT COALESCE(SUM(l.line_total), 0) AS amount FROM sold o CROSS JOIN order_items l
      ON l.order_id = o.id AND l.batch_id LIKE 'kept:%' AND l.line_kind = 'time' AND l.kitchen_state <> 'cancelled'`,
  );
  return { rows: rows.map((row) => ({ ...row })), kept_minor: kept?.amount ?? 0 };
}

/**
 * What is needed to measure a pause; `rentalChangeReport` takes these fields off again before it
 * answers.
 */
interface Change extends RentalChangeRow {
  type: string;
  session_id: string;
  stopped_at: number | null;
}

/** Games whose times somebody changed, for which the clock stood still, or which nobody had to pay for. */
export function rentalChangeReport(db: Db, span: SalesSpan): RentalChangeReport {
  // A pause goes out as `corrected`, so `type` carries what it really was. It belongs to the day
  // on which it began, even if it ended on another.
  const rows = span.outlets.flatMap((outlet) =>
    db.select<Change>(
      `SELECT e.id, s.outlet_id, e.type, IIF(e.type = 'paused', 'corrected', e.type) AS change,
        STRFTIME('%Y-%m-%dT%H:%M:%SZ', e.at, 'unixepoch') AS changed_at,
        STRFTIME('%Y-%m-%dT%H:%M:%SZ', s.started_at, 'unixepoch') AS started_at, t.code AS unit,
        COALESCE(users.display_name, '') AS name, COALESCE(e.payload ->> '$.reason', '') AS reason,
        e.session_id, s.stopped_at
      FROM rental_events e JOIN rental_sessions s ON s.id = e.session_id
        JOIN floor_tables t ON t.id = s.table_id LEFT JOIN users ON users.id = e.payload ->> '$.by_user_id'
      WHERE s.outlet_id = :outlet AND e.at >= :from AND e.at < :to
        AND e.type IN ('corrected', 'voided', 'player_voided', 'paused')
      ORDER BY e.at DESC`,
      { outlet: outlet.id, ...secondsOf(span, outlet) },
    ),
  );
  return {
    rows: rows.flatMap(({ type, session_id, stopped_at, ...row }) => {
      // Other changes have no length and pass as they are.
      if (type !== 'paused') return [row];
      const paused_minutes = minutesPaused(db, { id: row.id, session_id, stopped_at });
      // Still running, or a slip of some seconds.
      return paused_minutes > 0 ? [{ ...row, paused_minutes }] : [];
    }),
  };
}

/** Until somebody went on, or the game ended. */
function minutesPaused(db: Db, pause: Pick<Change, 'id' | 'session_id' | 'stopped_at'>): number {
  // The next pause or resume ends this one; without any, the end of the game does. A game still
  // running gives 0, which drops the row. Paused at second 3,600 and resumed at 5,400 makes 30
  // minutes; 59 seconds round down to 0.
  const { id, session_id, stopped_at } = pause;
  const turns = db.list(rentalEvents, { session_id, type: ['paused', 'resumed'] }, { order: 'at' });
  const from = turns.findIndex((turn) => turn.id === id);
  const until = turns[from + 1]?.at ?? stopped_at;
  return until === null ? 0 : Math.floor((until - turns[from]!.at) / 60);
}
