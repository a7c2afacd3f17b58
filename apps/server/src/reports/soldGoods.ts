import type { CategorySales, ItemSales } from '@meradin/wire/salesReports';
import type { Db } from '../core/store.ts';
import { type SalesSpan, selectSold } from './soldWithin.ts';

/** What was paid for a line: a discount on the whole bill lies on all its lines by what they cost. */
const PAID = `CASE WHEN o.discount_total = 0 THEN l.line_subtotal ELSE
  1.0 * (l.line_subtotal - COALESCE(l.line_discount, 0)) * (o.subtotal - o.discount_total) / NULLIF((
    SELECT SUM(line_subtotal - COALESCE(line_discount, 0)) FROM order_items
    WHERE order_id = o.id AND kitchen_state <> 'cancelled'), 0) END`;

/**
 * `goods` has what each line brought in and, with amounts to be taken off, what came back of it. Refunds of an amount
 * lie on all lines of the bill. What is part of a bundle counts with the bundle.
 */
const GOODS = `, moved AS (
  SELECT l.*, l.quantity AS qty, 0 AS back_qty, l.line_subtotal AS gross, ${PAID} AS net
  FROM sold o CROSS JOIN order_items l ON l.order_id = o.id AND l.kitchen_state <> 'cancelled'
  UNION ALL
  SELECT l.*, 0, CAST(back.value ->> 'quantity' AS REAL), 0, -(back.value ->> 'amount_minor')
  FROM returned CROSS JOIN json_each(returned.lines) back
    CROSS JOIN order_items l ON l.id = back.value ->> 'order_item_id'
  UNION ALL
  SELECT l.*, 0, 0, 0, -returned.pretax * (${PAID}) / NULLIF(o.subtotal - o.discount_total, 0)
  FROM returned CROSS JOIN orders o ON o.id = returned.order_id
    CROSS JOIN order_items l ON l.order_id = o.id AND l.kitchen_state <> 'cancelled'
  WHERE json_array_length(returned.lines) = 0
), goods AS (
  SELECT COALESCE(bundle.item_id, moved.item_id) AS item_id, COALESCE(bundle.name, moved.name) AS name,
    COALESCE(bundle.open_category_id, moved.open_category_id) AS open_category_id, moved.gross, moved.net,
    CASE WHEN bundle.id IS NULL THEN moved.qty ELSE 0 END AS qty,
    CASE WHEN bundle.id IS NULL THEN moved.back_qty ELSE 0 END AS back_qty
  FROM moved LEFT JOIN order_items bundle ON bundle.id = moved.parent_order_item_id
)`;

const SUMS = `ROUND(SUM(qty), 3) AS qty_sold, SUM(gross) AS gross_minor,
  CAST(ROUND(COALESCE(SUM(net), 0)) AS INTEGER) AS net_minor`;

const nameIn = (names: string) =>
  `COALESCE(${names} ->> '$."id-ID"', (SELECT value FROM json_each(${names}) WHERE value <> '' LIMIT 1))`;

/** The most sold first. What no catalog has goes by its name. */
export const salesByItem = (db: Db, span: SalesSpan, limit = -1): ItemSales[] =>
  selectSold(
    db,
    span,
    `${GOODS}
    SELECT sums.item_id, COALESCE(${nameIn('items.name_localized')}, sums.name) AS name_id,
      qty_sold, refunded_qty, gross_minor, net_minor
    FROM (
      SELECT item_id, MAX(name) AS name, ROUND(SUM(back_qty), 3) AS refunded_qty, ${SUMS}
      FROM goods GROUP BY item_id, CASE WHEN item_id = '' THEN name END
    ) sums LEFT JOIN items ON items.id = sums.item_id
    ORDER BY qty_sold DESC, gross_minor DESC LIMIT ${limit}`,
  );

export const salesByCategory = (db: Db, span: SalesSpan): CategorySales[] =>
  selectSold(
    db,
    span,
    `${GOODS}
    SELECT COALESCE(categories.id, '') AS category_id,
      COALESCE(${nameIn('categories.name_localized')}, '') AS name_id, qty_sold, gross_minor, net_minor
    FROM (
      SELECT COALESCE(NULLIF(open_category_id, ''), items.category_id) AS category_id, ${SUMS}
      FROM goods LEFT JOIN items ON items.id = goods.item_id GROUP BY 1
    ) sums LEFT JOIN categories ON categories.id = sums.category_id
    ORDER BY net_minor DESC`,
  );
