/*
 * Works out two reports on rentals: what each unit earned and how much of its open hours it was in
 * use, and the tax under PAJAK_HIBURAN by source and category. For the units, games are first cut
 * into stays, one for each unit they were played on, and those same stays then divide the money of
 * a session and fill the hours. Money comes from sold lines and time from sessions; the two meet
 * by table id.
 */
import { outletClock } from '@meradin/domain/schedule/businessDay';
import type { RentalTaxReport, RentalUnitReport, RentalUnitRow } from '@meradin/wire/reports/rentalReports';
import { KEPT_FOR } from '../../bills/keptMoney.ts';
import type { Db } from '../../core/store/store.ts';
import { rowAt } from '../../core/then.ts';
import { endOfDay } from '../../outlet/businessDate.ts';
import { rentalCategories, rentalKelas, rentalOutlets, rentalUnits } from '../../rental/configRows.ts';
import { rentalSessions } from '../../rental/rows.ts';
import { floorTables } from '../../tables/tables.ts';
import { MOVED, PAID_FOR_LINE, RENTED_TIME } from '../soldGoods.ts';
import { type SalesSpan, selectSold } from '../soldWithin.ts';
import { taxesPayable } from '../taxes/taxPayable.ts';
import { addHours, openByHour, secondsByHour } from './hoursOfDay.ts';
import { playedWithin } from './played.ts';
import { type Stay, staysOf } from './stays.ts';

/**
 * What each unit brought in, less what went back, as the sales report has it. What is a table by now was one until its last
 * game had ended.
 */
const moneyOfUnits = (db: Db, span: SalesSpan) =>
  selectSold<{ table_id: string; session_id: string | null; time: number; other: number }>(
    db,
    span,
    `${MOVED}, units AS (
      SELECT id, NULL AS until FROM rental_units
      UNION ALL SELECT table_id, STRFTIME('%Y-%m-%dT%H:%M:%SZ', MAX(stopped_at), 'unixepoch') FROM rental_sessions
        WHERE table_id NOT IN (SELECT id FROM rental_units) GROUP BY 1
    )
    SELECT COALESCE(s.table_id, o.table_id) AS table_id, s.id AS session_id,
      SUM(net * (moved.open_category_id = '${RENTED_TIME}')) AS time,
      SUM(net * (moved.open_category_id <> '${RENTED_TIME}')) AS other
    FROM moved JOIN order_items l ON l.id = moved.line_id JOIN orders o ON o.id = l.order_id
      LEFT JOIN rental_sessions s ON s.id = l.rental_session_id
      JOIN units ON units.id = COALESCE(s.table_id, o.table_id)
    WHERE s.id IS NOT NULL OR units.until IS NULL OR o.opened_at <= units.until GROUP BY 1, 2`,
  );

/** Of a game whose guests moved, each unit has earned as much of it as was played there. */
function earnedByUnit(rows: ReturnType<typeof moneyOfUnits>, played: readonly Stay[]) {
  // A game that moved has several stays under one session id, so the map holds lists.
  const staysIn = new Map<string, Stay[]>();
  for (const stay of played) staysIn.set(stay.session_id, [...(staysIn.get(stay.session_id) ?? []), stay]);
  const money = new Map<string, { time: number; other: number }>();
  for (const { table_id, session_id, time, other } of rows) {
    // A row without a session, or whose session has no stay within the span, goes whole to the
    // unit that the query named.
    const stays = (session_id && staysIn.get(session_id)) || [{ table_id, share: 1 }];
    for (const stay of stays) {
      const before = money.get(stay.table_id) ?? { time: 0, other: 0 };
      // Of 90,000 for a game with 3,600 seconds here and 1,800 there, the shares 2/3 and 1/3 give
      // 60,000 and 30,000. Fractions are kept until the report rounds them.
      money.set(stay.table_id, {
        time: before.time + time * stay.share,
        other: before.other + other * stay.share,
      });
    }
  }
  return money;
}

/** The class of a unit that is rented no more, as its last game has kept it. */
function playedAs(db: Db, games: readonly Stay[]): string | undefined {
  // Takes the last of the list as it comes, so the games must be in order of time.
  const last = games.at(-1);
  const kelasId = last && db.find(rentalSessions, last.session_id)?.snapshot?.['kelasId'];
  return typeof kelasId === 'string' ? kelasId : undefined;
}

/**
 * In hundredths of a percent: 5,400 of 36,000 seconds are 1,500. An hour with no open time gives 0
 * instead of a division by zero, and use beyond the open time can pass 10,000.
 */
const shareOf = (part: number, whole: number) => (whole > 0 ? Math.round((10_000 * part) / whole) : 0);

export function rentalUnitReport(db: Db, span: SalesSpan, now: number): RentalUnitReport {
  const played = staysOf(db, playedWithin(db, span));
  const money = earnedByUnit(moneyOfUnits(db, span), played);
  const rows = span.outlets.flatMap((outlet) => {
    // In seconds, as the times of the games are: 420 minutes make 25,200. Games and `now` are
    // moved by the same offset, so that used and open hours are told by the same clock.
    const offset = outletClock(outlet).utcOffsetMin * 60;
    // A hall that opens longer since was no emptier before. Had nobody said its hours yet, those of today say more.
    const then = rowAt(db, rentalOutlets, outlet.id, endOfDay(outlet, span.to));
    const { hours = [] } = (then?.hours_set_at ? then : db.find(rentalOutlets, outlet.id)) ?? {};
    const open = openByHour(hours, span, now + offset);
    return db.list(floorTables, { outlet_id: outlet.id }).flatMap(({ id, code }): RentalUnitRow[] => {
      const unit = db.find(rentalUnits, id);
      const games = played.filter(({ table_id }) => table_id === id);
      // A unit has its row even when nobody played, with zeros. A table that is no unit now has
      // one only if it was played on or earned something in the span.
      if (!unit && games.length === 0 && !money.has(id)) return [];
      // The class that the unit has today goes before the one its last game kept.
      const kelasId = unit?.kelas_id ?? playedAs(db, games);
      const kelas = db.find(rentalKelas, kelasId);
      const category = kelas && db.find(rentalCategories, kelas.category_id);
      const inUse = addHours(
        games.map(({ started_at, stopped_at }) => secondsByHour(started_at + offset, stopped_at + offset)),
      );
      const sum = (of: 'minutes' | 'discount') => games.reduce((total, game) => total + game[of], 0);
      const all = (hours: readonly number[]) => hours.reduce((total, seconds) => total + seconds, 0);
      // Money is rounded only here, once for each sum of a unit, after the parts of its stays are
      // added up. Rounding each part would let small differences pile up. Each used hour is set
      // against the open seconds of that same hour.
      return [
        {
          table_id: id,
          label: code,
          ...(category && { category: category.name }),
          ...(kelas && { kelas: kelas.name }),
          time_net_minor: Math.round(money.get(id)?.time ?? 0),
          other_net_minor: Math.round(money.get(id)?.other ?? 0),
          rental_discount_minor: sum('discount'),
          sessions: games.length,
          minutes_played: sum('minutes'),
          overtime_sessions: games.filter(({ overtime }) => overtime > 0).length,
          utilization_bp: shareOf(all(inUse), all(open)),
          hours_bp: inUse.map((seconds, hour) => shareOf(seconds, open[hour]!)),
        },
      ];
    });
  });
  return { rows: rows.sort((a, b) => b.time_net_minor - a.time_net_minor) };
}

/**
 * Becomes the list inside `IN (...)`, quoted as text, so a reason must not hold a single quote
 * itself.
 */
const KEPT = KEPT_FOR.map((reason) => `'${reason}'`).join(', ');

/**
 * Tax follows what is left of a line: with 10,000 of tax on 110,000 paid and a net of 55,000, it
 * is 5,000. A line with nothing paid gives NULL, which TOTAL skips. A group has a rate only if its
 * lowest and highest are the same. A line whose session leads to a category is 'played', even if
 * its name is also one of the kept reasons, because that case is tested first.
 */
export function rentalTaxReport(db: Db, span: SalesSpan): RentalTaxReport {
  const rows = selectSold<RentalTaxReport['rows'][number]>(
    db,
    span,
    `${MOVED}, taxed AS (
      SELECT moved.net, l.*, ${PAID_FOR_LINE} AS paid,
        COALESCE(l.line_taxes_by_code ->> '$.PAJAK_HIBURAN', l.tax_amount_fixed, 0) AS tax,
        ROUND(l.tax_rate_fixed * 10000) AS rate_bp
      FROM moved JOIN order_items l ON l.id = moved.line_id JOIN orders o ON o.id = l.order_id
      WHERE moved.open_category_id = '${RENTED_TIME}'
    )
    SELECT CASE WHEN c.id IS NOT NULL THEN 'played' WHEN l.name IN (${KEPT}) THEN 'kept' ELSE 'prepaid' END AS source,
      COALESCE(c.id, '') AS category_id,
      COALESCE(c.name, '') AS category,
      CAST(ROUND(TOTAL(1.0 * net * tax / NULLIF(paid, 0))) AS INTEGER) AS tax_minor,
      CASE WHEN MIN(rate_bp) = MAX(rate_bp) THEN CAST(MIN(rate_bp) AS INTEGER) END AS rate_bp,
      CAST(ROUND(SUM(net * (l.rental_detail ->> '$.minimum' IS NULL))) AS INTEGER) AS play_minor,
      CAST(ROUND(SUM(net * (l.rental_detail ->> '$.minimum' IS NOT NULL))) AS INTEGER) AS min_spend_minor
    FROM taxed l
      LEFT JOIN rental_sessions s ON s.id = l.rental_session_id
      LEFT JOIN rental_kelas k ON k.id = s.snapshot ->> '$.kelasId'
      LEFT JOIN rental_categories c ON c.id = k.category_id
    GROUP BY 1, 2, 3 ORDER BY play_minor DESC`,
  );
  // The total comes from the taxes payable and not from the rows, which are rounded group by
  // group. Without such a tax in the span it is 0.
  const tax = taxesPayable(db, span).find(({ code }) => code === 'PAJAK_HIBURAN');
  return { rows, tax_minor: tax?.payable_minor ?? 0 };
}
