import type { Db } from '../core/store/store.ts';
import { oncePerSpan } from '../reports/oncePerSpan.ts';
import { PLACES, placesOf, type SalesSpan } from '../reports/soldWithin.ts';
import { drawerModeOf, moneyOf } from '../shift/shiftMoney.ts';
import { type ShiftRow, shifts } from '../shift/shiftRows.ts';

interface Moved {
  outlet_id: string;
  at: string;
  amount: number;
}

/**
 * Cash that was booked in a shift though it had moved before that one's drawer was counted, by the ids of shifts: what
 * the last `count` before had found already, and what changed the drawer between that count and the `opening`.
 */
export interface MovedBefore {
  count: ReadonlyMap<string, number>;
  opening: ReadonlyMap<string, number>;
}

export const movedBefore = oncePerSpan((db, span): MovedBefore => {
  const sums = { count: new Map<string, number>(), opening: new Map<string, number>() };
  for (const { outlet_id, at, amount } of [...lateSales(db, span), ...besideSales(db, span)]) {
    // Whoever looked into the drawer first has seen it.
    const [seen] = db.select<{ id: string; by: keyof MovedBefore }>(
      `SELECT id, 'count' AS "by", closed_at AS seen_at FROM shifts
      WHERE outlet_id = :outlet_id AND closed_at >= :at AND counted_cash IS NOT NULL AND NOT cash_count_skipped
      UNION ALL SELECT id, 'opening', opened_at FROM shifts WHERE outlet_id = :outlet_id AND opened_at > :at
      ORDER BY seen_at LIMIT 1`,
      { outlet_id, at },
    );
    if (seen) sums[seen.by].set(seen.id, (sums[seen.by].get(seen.id) ?? 0) + amount);
  }
  return sums;
});

/** What a closed shift had written down as taken out of its drawer, until somebody said that it never was. */
export const undoneSince = (db: Db, { id, closed_at }: Pick<ShiftRow, 'id' | 'closed_at'>): number =>
  db.select<{ amount: number }>(
    `SELECT COALESCE(SUM(amount), 0) AS amount FROM (
      SELECT amount FROM till_movements WHERE shift_id = :id AND type = 'pay_out' AND voided_at > :closed_at
      UNION ALL SELECT amount_minor FROM expenses WHERE shift_id = :id AND voided_at > :closed_at
    )`,
    { id, closed_at },
  )[0]!.amount;

/** Of money that was spent: its drawer has been counted before it turned out to be wrong. */
export const IS_COUNTED = `COALESCE(money = 'drawer' AND (voided_at > counted_at OR (at < begun_at AND voided_at >= begun_at)), 0)`;
/** It was written down between two shifts, and undone again before anybody looked into the drawer. */
const IS_UNSEEN = 'COALESCE(voided_at < begun_at, 0)';
/** What was undone on the day on which it was written down has never been, unless a count had found it by then. */
export const WAS_BOOKED = `(voided_at IS NULL OR DATE(voided_at, places.day) > DATE(written_at, places.day) OR ${IS_COUNTED})`;

/** The report of a closed shift says whether it had any: after some years, nobody could look through all payments. */
function lateSales(db: Db, span: SalesSpan): Moved[] {
  return db
    .where(
      shifts,
      `outlet_id IN (SELECT value ->> 'id' FROM json_each(:places))
        AND (closed_at IS NULL OR figures ->> '$.late_sales' IS NOT NULL)`,
      { places: placesOf(span) },
    )
    .filter((shift) => drawerModeOf(shift) === 'counted')
    .flatMap((shift) =>
      moneyOf(db, shift)
        .late.filter(({ method }) => method === 'cash')
        .map(({ processed_at: at, amount }) => {
          return { outlet_id: shift.outlet_id, at, amount };
        }),
    );
}

const besideSales = (db: Db, span: SalesSpan): Moved[] =>
  db.select<Moved>(
    `WITH ${PLACES}, moved AS (
      SELECT s.outlet_id, m.created_at AS at, IIF(m.type = 'pay_in', 1, -1) * m.amount AS amount,
        m.voided_at, m.created_at AS written_at, 'drawer' AS money, s.opened_at AS begun_at, s.closed_at AS counted_at
      FROM till_movements m JOIN shifts s ON s.id = m.shift_id AND m.created_at < s.opened_at
      WHERE m.type <> 'no_sale' AND COALESCE(m.purpose ->> '$.kind', '') <> 'opening_float'
      UNION ALL
      SELECT e.outlet_id, e.paid_at, -e.amount_minor, e.voided_at, e.created_at, 'drawer', s.opened_at, s.closed_at
      FROM expenses e LEFT JOIN shifts s ON s.id = e.shift_id
      WHERE e.payment_source = 'drawer' AND (s.id IS NULL OR e.paid_at < s.opened_at)
      UNION ALL
      SELECT p.outlet_id, p.paid_at, -p.commission_minor - p.tips_minor, NULL, NULL, '', NULL, NULL
      FROM staff_payouts p JOIN shifts s ON s.id = p.shift_id AND p.paid_at < s.opened_at
      WHERE p.source = 'drawer'
      UNION ALL
      SELECT s.outlet_id, m.created_at, m.paid_minor, NULL, NULL, '', NULL, NULL
      FROM stored_value_moves m JOIN shifts s ON s.id = m.shift_id AND m.created_at < s.opened_at
      WHERE m.kind = 'cash_out'
    )
    SELECT outlet_id, at, amount FROM places JOIN moved ON moved.outlet_id = places.id
    WHERE ${WAS_BOOKED} AND NOT ${IS_UNSEEN}`,
    { places: placesOf(span) },
  );
