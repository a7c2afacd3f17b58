import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { OPEN } from '../bills/openOrder.ts';
import { groups } from '../core/groups.ts';
import type { Db } from '../core/store/store.ts';
import { PLACES, placesOf, type SalesSpan } from '../reports/soldWithin.ts';
import { KNOWN_SINCE, MOVED_MICROS } from '../stock/worth.ts';

/** What became of goods. Those that nobody counts aren't stock: whoever bought them has paid for them elsewhere. */
const KINDS = ['capital', 'made', 'bought', 'returned', 'sold', 'lost'] as const;
export type StockAmount = (typeof KINDS)[number] | `uncounted_${(typeof KINDS)[number]}`;

interface Moved {
  day: string;
  outlet_id: string;
  kind: StockAmount;
  micros: number;
}

/**
 * Made here and carried between outlets, goods are worth the same before and after. Only what was made of things that
 * nobody counts is new among the stock.
 */
const KIND = `CASE m.kind WHEN 'opening' THEN 'capital' WHEN 'received' THEN 'bought'
  WHEN 'returned_to_supplier' THEN 'returned' WHEN 'sold' THEN 'sold'
  WHEN 'waste' THEN 'lost' WHEN 'adjustment' THEN 'lost' ELSE 'made' END`;
const COUNTED = `IIF(m.at >= shelves.since, '', 'uncounted_')`;

const SHELVES = `shelves AS MATERIALIZED (
  SELECT places.*, size.id AS size, COALESCE(${KNOWN_SINCE('places.id', 'size.id')}, '9') AS since
  FROM places CROSS JOIN item_variants size
)`;

/** What came and went within the days. */
const MOVES = `SELECT DATE(m.at, shelves.day) AS day, shelves.id AS outlet_id, ${COUNTED} || ${KIND} AS kind,
    TOTAL(IIF(m.at >= shelves.since, ${MOVED_MICROS('m')}, m.quantity * m.unit_cost_micros)) AS micros
  FROM shelves CROSS JOIN stock_moves m ON m.outlet_id = shelves.id AND m.item_variant_id = shelves.size
    AND m.at >= shelves.from_at AND m.at < shelves.to_at
  WHERE m.unit_cost_micros IS NOT NULL GROUP BY 1, 2, 3`;

/** Goods of unknown cost that got one, and what was sold before it came at another cost than it had then. */
const VALUES = `SELECT DATE(v.at, places.day) AS day, places.id AS outlet_id,
    IIF(v.cause = 'found', 'capital', 'sold') AS kind, TOTAL(v.amount) * ${MICROS_PER_RUPIAH} AS micros
  FROM places CROSS JOIN stock_values v
      ON v.outlet_id = places.id AND v.at >= places.from_at AND v.at < places.to_at
    JOIN item_variants size ON size.id = v.item_variant_id
  GROUP BY 1, 2, 3`;

/**
 * What lies on an open bill has left the shelf, but costs nothing before it is sold: bills that went on over the end of
 * a day move it to the day on which they ended. What was cancelled had never been sold.
 */
const OVER_NIGHT = `late AS MATERIALIZED (
  SELECT places.*, m.at, m.item_variant_id, COALESCE(l.cancelled_at, o.closed_at) AS ended_at,
    m.quantity * m.unit_cost_micros * l.quantity / m.source_quantity AS micros
  FROM places CROSS JOIN orders o ON o.outlet_id = places.id AND o.opened_at < places.to_at
      AND (o.status IN (${OPEN.map((status) => `'${status}'`).join(', ')})
        OR o.closed_at >= places.from_at AND DATE(o.closed_at, places.day) > DATE(o.opened_at, places.day))
    CROSS JOIN order_items l ON l.order_id = o.id
    CROSS JOIN stock_moves m ON m.source_id = l.stock_line_id AND m.kind = 'sold' AND m.quantity < 0
      AND m.unit_cost_micros IS NOT NULL
  WHERE ended_at IS NULL OR DATE(ended_at, places.day) > DATE(m.at, places.day)
)`;
const kindOfLate = `IIF(at >= COALESCE(${KNOWN_SINCE('late.id', 'late.item_variant_id')}, '9'), 'sold', 'uncounted_sold')`;
const LATE = `SELECT DATE(at, day) AS day, id AS outlet_id, ${kindOfLate} AS kind, -micros AS micros
  FROM late WHERE at >= from_at AND at < to_at
  UNION ALL SELECT DATE(ended_at, day), id, ${kindOfLate}, micros
  FROM late WHERE ended_at >= from_at AND ended_at < to_at`;

/** By day and outlet, above zero for what came. */
export function stockMoved(db: Db, span: SalesSpan) {
  const moved = db.select<Moved>(
    `WITH ${PLACES}, ${SHELVES}, ${OVER_NIGHT}
    SELECT * FROM (${MOVES}) UNION ALL SELECT * FROM (${VALUES}) UNION ALL SELECT * FROM (${LATE})`,
    { places: placesOf(span) },
  );
  return groups(moved, ({ day, outlet_id }) => `${day} ${outlet_id}`).map(([, all]) => {
    const { day, outlet_id } = all[0]!;
    const amounts = Object.fromEntries(
      groups(all, ({ kind }) => kind).map(([kind, of]) => [
        kind,
        Math.round(of.reduce((sum, { micros }) => sum + micros, 0) / MICROS_PER_RUPIAH),
      ]),
    );
    return { day, outlet_id, amounts };
  });
}
