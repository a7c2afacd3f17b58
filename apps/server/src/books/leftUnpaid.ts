import { COUNTS, PAID_TOTAL, VOIDED_AT } from '../reports/soldWithin.ts';
import { rows, type Source } from './happened.ts';

/** What had been paid when goods left, without what too much of it went back then or later. */
const PAID_BY_THEN = `(SELECT COALESCE(SUM(p.amount), 0) FROM payments p
  WHERE p.order_id = o.id AND (p.processed_at <= o.closed_at OR p.amount < 0 AND p.returns_payment_id IS NULL))`;

/** Sales that weren't paid in full at some time, and all that has changed what is owed for them. */
const OWED = `, short AS MATERIALIZED (
  SELECT o.id, o.order_number, o.closed_at, ${PAID_TOTAL} AS total, places.id AS outlet_id, from_at, to_at, day,
    IIF(o.status = 'voided', ${VOIDED_AT}, NULL) AS voided_at
  FROM titipan_states t CROSS JOIN orders o ON o.id = t.id JOIN places ON places.id = o.outlet_id
  -- Whatever changes what is owed changes the state, too.
  WHERE t.updated_at >= (SELECT MIN(from_at) FROM places) AND o.closed_at < to_at AND ${COUNTS} AND ${PAID_TOTAL} > ${PAID_BY_THEN}
), back AS MATERIALIZED (
  SELECT r.order_id, r.created_at AS at, r.amount - COALESCE(r.cash_rounding_minor, 0) AS amount
  FROM short JOIN refunds r ON r.order_id = short.id
), steps AS (
  SELECT id, closed_at AS at, total AS amount FROM short
  UNION ALL SELECT short.id, MAX(processed_at, closed_at), -amount FROM short JOIN payments p ON order_id = short.id
  UNION ALL SELECT order_id, at, -amount FROM back
  UNION ALL SELECT id, voided_at, (SELECT TOTAL(amount) FROM back WHERE order_id = short.id) - total
    FROM short WHERE voided_at IS NOT NULL
), stands AS (
  SELECT id, at, MAX(0, SUM(amount) OVER (PARTITION BY id ORDER BY at)) AS owed FROM steps
), changes AS (
  SELECT id, at, owed - LAG(owed, 1, 0) OVER (PARTITION BY id ORDER BY at) AS amount FROM stands
)`;

/** Who fetched goods without paying for all of them owes the rest. It doesn't lower what others have paid ahead. */
export const leftUnpaid: Source = {
  type: 'sale_closed',
  events: ['owed'],
  read: (db, span) =>
    rows(`${OWED}
      SELECT DATE(at, day) AS day, outlet_id, order_number AS description, 'owed.goods' AS event, amount
      FROM changes JOIN short USING (id) WHERE amount <> 0 AND at >= from_at AND at < to_at`)(db, span).map(
      (owed) => ({ ...owed, ...(owed.amount < 0 && { type: 'kasbon_settled' }) }),
    ),
};
