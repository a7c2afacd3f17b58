import type { MemberFigures, MemberSales } from '@meradin/wire/reports/sessionReports';
import { type Trade, tradeParams } from '../bills/trade.ts';
import type { Db } from '../core/store/store.ts';

/** A bill that is taken back gives what its refunds have left. */
const allBack = (part: string) => `COALESCE((SELECT SUM(${part}) FROM refunds r JOIN json_each(r.lines) back
  WHERE r.order_id = o.id AND back.value ->> 'order_item_id' = line.id), 0)`;

/**
 * What was sold, with what went back of it on the days that are asked for, whenever that was sold: the report of an
 * earlier day lies printed in a drawer. A bill that was taken back at once has never sold any.
 */
export const MOVED = `moved AS (
  SELECT line.id AS line_id, MAX(1, line.quantity) AS count,
    line.line_subtotal - COALESCE(line.line_discount, 0) AS amount_minor
  FROM json_each(:orders) sold JOIN order_items line ON line.order_id = sold.value
  UNION ALL
  SELECT line.id, -(back.value ->> 'quantity') * MAX(1, 1.0 / line.quantity), -(back.value ->> 'amount_minor')
  FROM refunds r JOIN orders o ON o.id = r.order_id AND o.outlet_id = :outlet
    JOIN json_each(r.lines) back JOIN order_items line ON line.id = back.value ->> 'order_item_id'
  WHERE r.created_at >= :from AND r.created_at < :until
    AND (o.status <> 'voided' OR o.closed_at < :from OR o.id IN (SELECT value FROM json_each(:orders)))
  UNION ALL
  SELECT line.id, -MAX(1, line.quantity) + ${allBack("(back.value ->> 'quantity') * MAX(1, 1.0 / line.quantity)")},
    COALESCE(line.line_discount, 0) - line.line_subtotal + ${allBack("back.value ->> 'amount_minor'")}
  FROM audit_events e JOIN orders o ON o.id = e.order_id AND o.outlet_id = :outlet AND o.status = 'voided'
    JOIN order_items line ON line.order_id = o.id
  WHERE e.event_type = 'void' AND e.occurred_at >= :from AND e.occurred_at < :until
    AND (o.closed_at < :from OR o.id IN (SELECT value FROM json_each(:orders)))
)`;

/** How many months of a course a line was sold for, whatever went back of it since. */
const MONTHS = `((SELECT COUNT(*) FROM course_payments paid
    WHERE paid.order_id = line.order_id AND paid.order_item_id = line.id)
  + (SELECT COUNT(*) FROM course_months_back gone WHERE gone.order_item_id = line.id))`;

/** Memberships, day passes and months of courses that were sold, and who came in. */
export function memberFigures(db: Db, trade: Trade): MemberFigures {
  const asked = tradeParams(trade);
  const { orders: _, ...time } = asked;
  const sales = db.select<MemberSales>(
    `WITH ${MOVED} SELECT line.item_id AS item_id, MIN(line.name) AS name,
      CASE WHEN item.member ->> 'day_pass' THEN 'day_pass'
        WHEN EXISTS (SELECT 1 FROM memberships earlier WHERE earlier.customer_id = own.customer_id
          AND earlier.id != own.id AND earlier.sold_at < own.sold_at AND NOT earlier.cancelled
          AND NOT COALESCE(earlier.plan ->> 'day_pass', 0)) THEN 'renewal'
        ELSE 'new' END AS kind,
      CAST(ROUND(SUM(moved.count)) AS INTEGER) AS count, SUM(moved.amount_minor) AS amount_minor
    FROM moved JOIN order_items line ON line.id = moved.line_id
      JOIN items item ON item.id = line.item_id AND item.kind = 'member'
      LEFT JOIN memberships own ON own.order_id = line.order_id AND own.order_item_id = line.id
    WHERE line.kitchen_state != 'cancelled' AND line.kursus IS NULL
    GROUP BY 1, 3 HAVING SUM(moved.count) != 0 OR SUM(moved.amount_minor) != 0
    ORDER BY SUM(moved.amount_minor) DESC`,
    asked,
  );
  const [came] = db.select<Pick<MemberFigures, 'checkins' | 'visitors'>>(
    `SELECT COUNT(*) AS checkins, COUNT(DISTINCT customer_id) AS visitors FROM member_checkins
    WHERE outlet_id = :outlet AND at >= :from AND at < :until AND decision != 'refused'`,
    time,
  );
  const [months] = db.select<{ months: number; amount_minor: number }>(
    `WITH ${MOVED} SELECT CAST(ROUND(TOTAL(count * months / MAX(1.0, quantity))) AS INTEGER) AS months,
      COALESCE(SUM(amount_minor), 0) AS amount_minor
    FROM (
      SELECT moved.count, moved.amount_minor, line.quantity, ${MONTHS} AS months
      FROM moved JOIN order_items line ON line.id = moved.line_id
      WHERE line.kursus ->> 'line' = 'spp' AND line.kitchen_state != 'cancelled'
    ) WHERE months > 0`,
    asked,
  );
  const [fees] = db.select<{ late_fee_minor: number }>(
    `WITH ${MOVED} SELECT COALESCE(SUM(amount_minor), 0) AS late_fee_minor
    FROM moved JOIN order_items line ON line.id = line_id
    WHERE kursus ->> 'line' = 'late_fee' AND kitchen_state != 'cancelled'`,
    asked,
  );
  return { sales: sales.map((row) => ({ ...row })), ...came!, spp: { ...months!, ...fees! } };
}
