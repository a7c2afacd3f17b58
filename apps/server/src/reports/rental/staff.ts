/*
 * Folds two sources into one map keyed by user id: the games played within the span, credited to
 * whoever started them, and the events that corrected or voided a session, counted in SQL for each
 * outlet. Both loops reach the map through the same helper, so somebody found in only one source
 * still has a full row, with zeros for the rest.
 */
import { addDays, businessDayStart, outletClock } from '@meradin/domain/schedule/businessDay';
import type { RentalStaffReport, RentalStaffRow } from '@meradin/wire/reports/rentalReports';
import { users } from '../../core/identity.ts';
import type { Db } from '../../core/store/store.ts';
import type { SalesSpan } from '../soldWithin.ts';
import { playedWithin } from './played.ts';

/** Within which seconds the days of an outlet lie. */
export function secondsOf({ from, to }: SalesSpan, outlet: SalesSpan['outlets'][number]) {
  const clock = outletClock(outlet);
  const second = (day: string) => businessDayStart(day, clock).getTime() / 1000;
  // The end is the start of the day after `to` and is compared with `<`: a span of 1 to 3 March
  // ends as 4 March begins by the outlet's clock.
  return { from: second(from), to: second(addDays(to, 1)) };
}

/** Who changed the times of a game, or let guests go without paying for it. */
const changesWithin = (db: Db, span: SalesSpan) =>
  span.outlets.flatMap((outlet) =>
    db.select<{ user_id: string; corrections: number; voids: number }>(
      `SELECT payload ->> '$.by_user_id' AS user_id, SUM(e.type = 'corrected') AS corrections,
        SUM(e.type IN ('voided', 'player_voided')) AS voids
      FROM rental_events e JOIN rental_sessions s ON s.id = e.session_id
      WHERE s.outlet_id = :outlet AND e.at >= :from AND e.at < :to
        AND e.type IN ('corrected', 'voided', 'player_voided') AND payload ->> '$.by_user_id' IS NOT NULL
      GROUP BY 1`,
      { outlet: outlet.id, ...secondsOf(span, outlet) },
    ),
  );

export function rentalStaffReport(db: Db, span: SalesSpan): RentalStaffReport {
  const rows = new Map<string, RentalStaffRow>();
  const rowOf = (user_id: string): RentalStaffRow => {
    const known = rows.get(user_id) ?? {
      user_id,
      name: db.find(users, user_id)?.display_name ?? '',
      sessions_started: 0,
      minutes: 0,
      overtime_sessions: 0,
      overtime_minutes: 0,
      corrections: 0,
      voids: 0,
    };
    rows.set(user_id, known);
    return known;
  };
  for (const { started_by, minutes, overtime } of playedWithin(db, span)) {
    // A game without a starter is in no row, so the minutes here can add up to less than was
    // played.
    if (!started_by) continue;
    const row = rowOf(started_by);
    row.sessions_started += 1;
    row.minutes += minutes;
    row.overtime_sessions += Number(overtime > 0);
    row.overtime_minutes += overtime;
  }
  // The query runs once for each outlet, so the same person can come back several times; adding up
  // makes one row of them.
  for (const { user_id, corrections, voids } of changesWithin(db, span)) {
    const row = rowOf(user_id);
    row.corrections += corrections;
    row.voids += voids;
  }
  return { rows: [...rows.values()].sort((a, b) => b.minutes - a.minutes) };
}
