import type { Db } from '../core/store/store.ts';
import { PLACES, placesOf, type SalesSpan } from '../reports/soldWithin.ts';

interface Moved {
  outlet_id: string;
  at: string;
  amount: number;
}

/** When somebody had looked into the drawer of shift `s`. */
export const COUNTED_AT = 'IIF(s.closed_by_user_id IS NULL AND s.counted_cash IS NULL, NULL, s.closed_at)';
/** Of money that was spent: its drawer has been counted before it turned out to be wrong. */
export const IS_COUNTED = `COALESCE(money = 'drawer' AND (voided_at > counted_at OR (at < begun_at AND voided_at >= begun_at)), 0)`;
/** It was written down between two shifts, and undone again before anybody looked into the drawer. */
const IS_UNSEEN = 'COALESCE(voided_at < begun_at, 0)';
/** What was undone on the day on which it was written down has never been, unless a count had found it by then. */
export const WAS_BOOKED = `(voided_at IS NULL OR DATE(voided_at, places.day) > DATE(written_at, places.day) OR ${IS_COUNTED})`;

/** Cash beside the sales that was booked in a shift though it had moved before that one's drawer was counted. */
export const besideSales = (db: Db, span: SalesSpan): Moved[] =>
  db.select<Moved>(
    `WITH ${PLACES}, moved AS (
      SELECT s.outlet_id, m.created_at AS at, IIF(m.type = 'pay_in', 1, -1) * m.amount AS amount,
        m.voided_at, m.created_at AS written_at, 'drawer' AS money, s.opened_at AS begun_at, ${COUNTED_AT} AS counted_at
      FROM till_movements m JOIN shifts s ON s.id = m.shift_id AND m.created_at < s.opened_at
      WHERE m.type <> 'no_sale' AND COALESCE(m.purpose ->> '$.kind', '') <> 'opening_float'
      UNION ALL
      SELECT e.outlet_id, e.paid_at, -e.amount_minor, e.voided_at, e.created_at, 'drawer', s.opened_at, ${COUNTED_AT}
      FROM expenses e LEFT JOIN shifts s ON s.id = e.shift_id
      WHERE e.payment_source = 'drawer' AND (s.id IS NULL OR e.paid_at < s.opened_at)
      UNION ALL
      SELECT p.outlet_id, p.paid_at, -p.commission_minor - p.tips_minor, NULL, NULL, '', NULL, NULL
      FROM staff_payouts p JOIN shifts s ON s.id = p.shift_id AND p.paid_at < s.opened_at
      WHERE p.source = 'drawer' AND p.voided_at IS NULL
      UNION ALL
      SELECT s.outlet_id, m.created_at, m.paid_minor, NULL, NULL, '', NULL, NULL
      FROM stored_value_moves m JOIN shifts s ON s.id = m.shift_id AND m.created_at < s.opened_at
      WHERE m.kind = 'cash_out'
    )
    SELECT outlet_id, at, amount FROM places JOIN moved ON moved.outlet_id = places.id
    WHERE ${WAS_BOOKED} AND NOT ${IS_UNSEEN}`,
    { places: placesOf(span) },
  );
