import type { Db } from '../core/store/store.ts';
import { PLACES, placesOf, type SalesSpan } from '../reports/soldWithin.ts';
import { drawerModeOf, moneyOf } from '../shift/shiftMoney.ts';
import { shifts } from '../shift/shiftRows.ts';

interface Moved {
  outlet_id: string;
  /** Whose opening count knew of it. */
  shift_id: string | null;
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

export function movedBefore(db: Db, span: SalesSpan): MovedBefore {
  const moved = [...lateSales(db, span), ...besideSales(db, span)];
  const [count, opening] = [new Map<string, number>(), new Map<string, number>()];
  const add = (to: Map<string, number>, id: string, amount: number) => to.set(id, (to.get(id) ?? 0) + amount);
  for (const { outlet_id, shift_id, at, amount } of moved) {
    const [last] = db.select<{ id: string; is_counted: number }>(
      `SELECT id, counted_cash IS NOT NULL AND NOT cash_count_skipped AS is_counted FROM shifts
      WHERE outlet_id = :outlet_id AND closed_at >= :at AND id IS NOT :shift_id ORDER BY closed_at LIMIT 1`,
      { outlet_id, shift_id, at },
    );
    const next = shift_id ?? nextAfter(db, outlet_id, at);
    if (last?.is_counted) add(count, last.id, amount);
    else if (next) add(opening, next, amount);
  }
  return { count, opening };
}

function nextAfter(db: Db, outlet_id: string, at: string): string | undefined {
  const [next] = db.select<{ id: string }>(
    'SELECT id FROM shifts WHERE outlet_id = :outlet_id AND opened_at > :at ORDER BY opened_at LIMIT 1',
    { outlet_id, at },
  );
  return next?.id;
}

/** The report of a closed shift says whether it had any: after some years, nobody could look through all payments. */
function lateSales(db: Db, span: SalesSpan): Moved[] {
  const found = db.select<{ id: string }>(
    `WITH ${PLACES} SELECT s.id FROM places JOIN shifts s ON s.outlet_id = places.id
    WHERE s.closed_at IS NULL OR s.figures ->> '$.late_sales' IS NOT NULL`,
    { places: placesOf(span) },
  );
  return found
    .map(({ id }) => db.get(shifts, id))
    .filter((shift) => drawerModeOf(shift) === 'counted')
    .flatMap((shift) =>
      moneyOf(db, shift)
        .late.filter(({ method }) => method === 'cash')
        .map(({ processed_at: at, amount }) => {
          return { outlet_id: shift.outlet_id, shift_id: shift.id, at, amount };
        }),
    );
}

/** What was undone on the day on which it was written down was never booked. */
const besideSales = (db: Db, span: SalesSpan): Moved[] =>
  db.select<Moved>(
    `WITH ${PLACES}, moved AS (
      SELECT s.outlet_id, m.shift_id, m.created_at AS at, IIF(m.type = 'pay_in', 1, -1) * m.amount AS amount,
        m.voided_at, m.created_at AS written_at
      FROM till_movements m JOIN shifts s ON s.id = m.shift_id AND m.created_at < s.opened_at
      WHERE m.type <> 'no_sale' AND COALESCE(m.purpose ->> '$.kind', '') <> 'opening_float'
      UNION ALL
      SELECT e.outlet_id, e.shift_id, e.paid_at, -e.amount_minor, e.voided_at, e.created_at
      FROM expenses e LEFT JOIN shifts s ON s.id = e.shift_id
      WHERE e.payment_source = 'drawer' AND (s.id IS NULL OR e.paid_at < s.opened_at)
      UNION ALL
      SELECT p.outlet_id, p.shift_id, p.paid_at, -p.commission_minor - p.tips_minor, NULL, NULL
      FROM staff_payouts p JOIN shifts s ON s.id = p.shift_id AND p.paid_at < s.opened_at
      WHERE p.source = 'drawer'
      UNION ALL
      SELECT s.outlet_id, m.shift_id, m.created_at, m.paid_minor, NULL, NULL
      FROM stored_value_moves m JOIN shifts s ON s.id = m.shift_id AND m.created_at < s.opened_at
      WHERE m.kind = 'cash_out'
    )
    SELECT outlet_id, shift_id, at, amount FROM places JOIN moved ON moved.outlet_id = places.id
    WHERE voided_at IS NULL OR DATE(voided_at, day) > DATE(written_at, day)`,
    { places: placesOf(span) },
  );
