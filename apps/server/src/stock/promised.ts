import type { Db } from '../core/store/store.ts';

/**
 * Goods that customers have ordered and not fetched yet. Only what has come is kept for them; the rest is on no shelf.
 * A query that begins with it names :outlet, and in :excluded one order that it leaves out, or "".
 */
export const RESERVED = `reserved AS (
  SELECT line.item_variant_id, SUM(line.quantity) AS ordered,
    SUM(MIN(line.quantity, CAST(COALESCE(state.goods_ready_qty, '0') AS REAL))) AS quantity
  FROM orders
    CROSS JOIN order_items line ON line.order_id = orders.id AND line.kitchen_state = 'held'
    CROSS JOIN titipan_states state ON state.id = orders.id
  WHERE orders.outlet_id = :outlet AND orders.status IN ('open', 'partial_paid') AND orders.titipan = 'preorder'
    AND orders.id <> :excluded
  GROUP BY line.item_variant_id
)`;

/** Bought with things that customers have left here: on the shelf until they are fetched. */
export const PROMISED = `promised AS (
  SELECT line.item_variant_id, SUM(line.quantity) AS quantity, COUNT(DISTINCT orders.id) AS orders
  FROM orders CROSS JOIN order_items line ON line.order_id = orders.id AND line.kitchen_state = 'held'
  WHERE orders.outlet_id = :outlet AND orders.status IN ('open', 'partial_paid') AND orders.titipan = 'dropoff'
    AND orders.id <> :excluded
  GROUP BY line.item_variant_id
)`;

/** What of these sizes is on the shelf and kept for nobody; nothing for sizes that were never counted. */
export function freeStock(db: Db, outlet: string, sizes: readonly string[]): Map<string, number> {
  const rows = db.select<{ id: string; free: number }>(
    `WITH ${RESERVED}, ${PROMISED}
     SELECT level.item_variant_id AS id,
       level.quantity - COALESCE(reserved.quantity, 0) - COALESCE(promised.quantity, 0) AS free
     FROM stock_levels AS level
     LEFT JOIN reserved ON reserved.item_variant_id = level.item_variant_id
     LEFT JOIN promised ON promised.item_variant_id = level.item_variant_id
     WHERE level.outlet_id = :outlet AND level.item_variant_id IN (SELECT value FROM json_each(:sizes))`,
    { outlet, excluded: '', sizes: JSON.stringify(sizes) },
  );
  return new Map(rows.map(({ id, free }) => [id, free]));
}
