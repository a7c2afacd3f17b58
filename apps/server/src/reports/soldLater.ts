import { OPEN } from '../bills/openOrder.ts';

/** Some of its lines may be older than the bill: it has taken others on, or is a guest's own part of one. */
const HAS_OLDER = '(o.joined_numbers IS NOT NULL OR o.split_from IS NOT NULL)';

/**
 * What lies on an open bill has left the shelf, but costs nothing before it is sold: bills that went on over the end of
 * a day move it to the day on which they ended. What was cancelled had never been sold. `share` is how much of the move
 * that is; asks for `PLACES`.
 */
export const SOLD_LATER = `late AS MATERIALIZED (
  SELECT places.*, m.id AS move_id, m.at, m.item_variant_id, COALESCE(l.cancelled_at, o.closed_at) AS ended_at,
    l.quantity / m.source_quantity AS share, m.quantity * m.unit_cost_micros AS micros
  FROM places CROSS JOIN orders o ON o.outlet_id = places.id AND (o.opened_at < places.to_at OR ${HAS_OLDER})
      AND (o.status IN (${OPEN.map((status) => `'${status}'`).join(', ')})
        OR o.closed_at >= places.from_at
          AND (DATE(o.closed_at, places.day) > DATE(o.opened_at, places.day) OR ${HAS_OLDER}))
    CROSS JOIN order_items l ON l.order_id = o.id
    CROSS JOIN stock_moves m ON m.source_id = l.stock_line_id AND m.kind = 'sold' AND m.quantity < 0
  WHERE ended_at IS NULL OR DATE(ended_at, places.day) > DATE(m.at, places.day)
)`;
