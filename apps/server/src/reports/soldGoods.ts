import { type CostCoverage, computeCostCoverage } from '@meradin/domain/costing/costCoverage';
import { REFUND_REASON_CODES } from '@meradin/domain/refund/refundReasons';
import type { CategorySales, ItemSales } from '@meradin/wire/reports/salesReports';
import type { Db } from '../core/store/store.ts';
import { type SalesSpan, selectSold } from './soldWithin.ts';

/** Refunds that bring the goods back to the shelf, as a sale does that is taken back. */
const RESTOCKING = REFUND_REASON_CODES.filter(({ restocks }) => restocks)
  .map(({ code }) => `'${code}'`)
  .join(', ');

/** What was paid for a line: a discount on the whole bill lies on all its lines by what they cost. */
const PAID = `CASE WHEN o.discount_total = 0 THEN l.line_subtotal ELSE
  1.0 * (l.line_subtotal - COALESCE(l.line_discount, 0)) * (o.subtotal - o.discount_total) / NULLIF((
    SELECT SUM(line_subtotal - COALESCE(line_discount, 0)) FROM order_items
    WHERE order_id = o.id AND kitchen_state <> 'cancelled'), 0) END`;

/** What each line brought in, and what came back of it. Refunds of an amount lie on all lines of the bill. */
const MOVED = `, moved AS (
  SELECT l.*, l.quantity AS qty, 0 AS back_qty, 0 AS restocked, l.line_subtotal AS gross, ${PAID} AS net
  FROM sold o CROSS JOIN order_items l ON l.order_id = o.id AND l.kitchen_state <> 'cancelled'
  UNION ALL
  SELECT l.*, 0, CAST(back.value ->> 'quantity' AS REAL),
    (back.value ->> 'quantity') * (COALESCE(returned.reason_code, '') IN (${RESTOCKING})), 0,
    -(back.value ->> 'amount_minor')
  FROM returned CROSS JOIN json_each(returned.lines) back
    CROSS JOIN order_items l ON l.id = back.value ->> 'order_item_id'
  UNION ALL
  SELECT l.*, 0, 0, l.quantity * returned.is_void, 0,
    -returned.pretax * (${PAID}) / NULLIF(o.subtotal - o.discount_total, 0)
  FROM returned CROSS JOIN orders o ON o.id = returned.order_id
    CROSS JOIN order_items l ON l.order_id = o.id AND l.kitchen_state <> 'cancelled'
  WHERE json_array_length(returned.lines) = 0
)`;

const nameIn = (names: string) =>
  `COALESCE(${names} ->> '$."id-ID"', (SELECT value FROM json_each(${names}) WHERE value <> '' LIMIT 1))`;

/** An item in one of its sizes, or something that no catalog has. */
interface Sold {
  item_id: string;
  name: string;
  category_id: string | null;
  category: string | null;
  qty: number;
  back_qty: number;
  gross: number;
  net: number;
  /** Null where nobody has entered any, and for what isn't in the catalog. */
  cost: number | null;
}

export interface GoodsSold {
  /** The most sold first. */
  items: ItemSales[];
  categories: CategorySales[];
  /** Items know only what they cost today, so the cost of earlier sales is an estimate. */
  costs: CostCoverage;
}

/** What was sold. Parts of a bundle count with the bundle. */
export function goodsSold(db: Db, span: SalesSpan): GoodsSold {
  const rows = selectSold<Sold>(
    db,
    span,
    `${MOVED}
    SELECT sums.item_id, COALESCE(${nameIn('items.name_localized')}, sums.name) AS name,
      categories.id AS category_id, ${nameIn('categories.name_localized')} AS category,
      qty, back_qty, gross, net,
      used * COALESCE(NULLIF(item_variants.unit_cost_minor, 0), NULLIF(items.unit_cost_minor, 0)) AS cost
    FROM (
      SELECT COALESCE(bundle.item_id, moved.item_id) AS item_id, moved.item_variant_id,
        COALESCE(bundle.open_category_id, moved.open_category_id, '') AS open_category_id,
        MAX(COALESCE(bundle.name, moved.name)) AS name,
        SUM(CASE WHEN bundle.id IS NULL THEN moved.qty ELSE 0 END) AS qty,
        SUM(CASE WHEN bundle.id IS NULL THEN moved.back_qty ELSE 0 END) AS back_qty,
        SUM(moved.qty - moved.restocked) AS used, SUM(moved.gross) AS gross, COALESCE(SUM(moved.net), 0) AS net
      FROM moved LEFT JOIN order_items bundle ON bundle.id = moved.parent_order_item_id
      GROUP BY 1, 2, 3, CASE WHEN COALESCE(bundle.item_id, moved.item_id) = ''
        THEN COALESCE(bundle.name, moved.name) END
    ) sums
      LEFT JOIN items ON items.id = sums.item_id
      LEFT JOIN item_variants ON item_variants.id = sums.item_variant_id
      LEFT JOIN categories ON categories.id = COALESCE(NULLIF(open_category_id, ''), items.category_id)`,
  );
  return {
    items: together(rows, ({ item_id, name }) => item_id || `open ${name}`)
      .map((of) => ({
        item_id: of[0]!.item_id,
        name_id: of[0]!.name,
        refunded_qty: sum(of, 'back_qty'),
        ...sumsOf(of),
      }))
      .sort((a, b) => b.qty_sold - a.qty_sold || b.gross_minor - a.gross_minor),
    categories: together(rows, ({ category_id }) => category_id ?? '')
      .map((of) => ({ category_id: of[0]!.category_id ?? '', name_id: of[0]!.category ?? '', ...sumsOf(of) }))
      .sort((a, b) => b.net_minor - a.net_minor),
    costs: computeCostCoverage(
      rows.map(({ item_id, net, cost }, index) => ({
        menu: String(index),
        status: item_id === '' ? 'none' : cost === null ? 'uncosted' : 'estimated',
        revenue_minor: Math.round(net),
        cogs_minor: 0,
        cogs_estimated_minor: Math.round(cost ?? 0),
      })),
    ),
  };
}

const together = (rows: readonly Sold[], keyOf: (row: Sold) => string): Sold[][] => {
  const groups = new Map<string, Sold[]>();
  for (const row of rows) groups.set(keyOf(row), [...(groups.get(keyOf(row)) ?? []), row]);
  return [...groups.values()];
};

const sum = (rows: readonly Sold[], field: 'qty' | 'back_qty' | 'gross' | 'net') =>
  Number(rows.reduce((total, row) => total + row[field], 0).toFixed(3));

const sumsOf = (rows: readonly Sold[]) => ({
  qty_sold: sum(rows, 'qty'),
  gross_minor: sum(rows, 'gross'),
  net_minor: Math.round(sum(rows, 'net')),
});
