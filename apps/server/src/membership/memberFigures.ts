import type { MemberFigures, MemberSales } from '@meradin/wire/reports/sessionReports';
import { type Trade, tradeParams } from '../bills/trade.ts';
import type { Db } from '../core/store/store.ts';

/** What of a line's money, or of its units, has gone back by then. */
export const backOf = (field: 'amount_minor' | 'quantity') =>
  `COALESCE((SELECT SUM(back.value ->> '${field}') FROM refunds, json_each(refunds.lines) back
    WHERE refunds.order_id = line.order_id AND refunds.created_at < :until
      AND back.value ->> 'order_item_id' = line.id), 0)`;

/** Memberships, day passes and months of courses that were sold, and who came in. */
export function memberFigures(db: Db, trade: Trade): MemberFigures {
  const { orders, ...time } = tradeParams(trade);
  const sales = db.select<MemberSales>(
    `SELECT line.item_id AS item_id, MIN(line.name) AS name,
      CASE WHEN item.member ->> 'day_pass' THEN 'day_pass'
        WHEN EXISTS (SELECT 1 FROM memberships earlier WHERE earlier.customer_id = own.customer_id
          AND earlier.id != own.id AND earlier.sold_at < own.sold_at AND NOT earlier.cancelled
          AND NOT COALESCE(earlier.plan ->> 'day_pass', 0)) THEN 'renewal'
        ELSE 'new' END AS kind,
      CAST(SUM(MAX(1, line.quantity) - ${backOf('quantity')}) AS INTEGER) AS count,
      SUM(line.line_subtotal - COALESCE(line.line_discount, 0) - ${backOf('amount_minor')}) AS amount_minor
    FROM json_each(:orders) sold JOIN order_items line ON line.order_id = sold.value
      JOIN items item ON item.id = line.item_id AND item.kind = 'member'
      LEFT JOIN memberships own ON own.order_id = line.order_id AND own.order_item_id = line.id
    WHERE line.kitchen_state != 'cancelled' AND line.kursus IS NULL
    GROUP BY 1, 3 HAVING count > 0 OR amount_minor != 0 ORDER BY amount_minor DESC`,
    { orders, until: time.until },
  );
  const [came] = db.select<Pick<MemberFigures, 'checkins' | 'visitors'>>(
    `SELECT COUNT(*) AS checkins, COUNT(DISTINCT customer_id) AS visitors FROM member_checkins
    WHERE outlet_id = :outlet AND at >= :from AND at < :until AND decision != 'refused'`,
    time,
  );
  const [months] = db.select<{ months: number; amount_minor: number }>(
    `SELECT COUNT(*) AS months, COALESCE(SUM(amount_minor), 0) AS amount_minor
    FROM json_each(:orders) sold JOIN course_payments ON order_id = sold.value`,
    { orders },
  );
  const [fees] = db.select<{ late_fee_minor: number }>(
    `SELECT COALESCE(SUM(line_subtotal - COALESCE(line_discount, 0) - ${backOf('amount_minor')}), 0) AS late_fee_minor
    FROM json_each(:orders) sold JOIN order_items line ON order_id = sold.value
    WHERE kursus ->> 'line' = 'late_fee' AND kitchen_state != 'cancelled'`,
    { orders, until: time.until },
  );
  return { sales: sales.map((row) => ({ ...row })), ...came!, spp: { ...months!, ...fees! } };
}
