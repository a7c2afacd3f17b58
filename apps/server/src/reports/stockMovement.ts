import { addAmounts, MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { STOCK_MOVEMENT_KINDS, type StockMovementKind } from '@meradin/domain/stock/movementKinds';
import {
  StockMovementQuery,
  StockMovementReport,
  type StockMovementRow,
} from '@meradin/wire/reports/stockMovement';
import { quantityText } from '../bills/lines.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { stockUnitOf } from '../stock/recipes/ingredients.ts';
import { costNow } from '../stock/unitCosts.ts';
import { spanOf } from './salesReports.ts';
import { PLACES, placesOf, type SalesSpan } from './soldWithin.ts';

export const stockMovementReportRoutes = resource('stock_movement_reports', (route) => {
  route.get(
    '/v1/reports/stock-movement',
    {
      query: StockMovementQuery,
      answer: StockMovementReport,
      who: { can: 'report.sales.view' },
      aside: true,
    },
    (call) => stockMovement(call.db, spanOf(call, call.query)),
  );
});

/** All moves of one kind since the days began, those that came apart from those that left. */
interface Moved {
  outlet_id: string;
  item_variant_id: string;
  /** On the shelf today, or when nobody counted it any more. */
  quantity: string;
  /** Nobody has counted it yet. */
  awaits_count: 0 | 1 | null;
  avg_micros: number | null;
  /** Null where nothing has moved. "later" is what came after the days, "unknown" the first count of all after them. */
  kind: Exclude<StockMovementKind, 'closing'> | 'later' | 'unknown' | null;
  has_left: 0 | 1 | null;
  moved: number;
  micros: number;
  uncosted: number;
  /** How much of it moved before anybody knew what it cost. */
  unpriced: number;
  /** The first of them whose cost is known, and that. */
  since: string | null;
  cost: number | null;
}

/**
 * Of goods that are counted in another unit now, only what has changed since then can be told: that count stands in the
 * ledger without a source.
 */
export const RECOUNTED = `recounted AS MATERIALIZED (
  SELECT outlet_id, item_variant_id, MAX(at) AS at FROM stock_moves
  WHERE source_id IS NULL AND kind = 'adjustment' GROUP BY 1, 2
)`;

/**
 * Of goods that were put away, or that nobody counts any more: when the shelf ended that was there in these days. It counts
 * as it was left then, unless another one had begun before the days were over.
 */
export const ENDED = `ended AS MATERIALIZED (
  SELECT move.id, move.outlet_id, move.item_variant_id, MIN(move.at) AS at, move.quantity, move.unit_cost_micros
  FROM item_variants size CROSS JOIN stock_moves move ON move.item_variant_id = size.id AND move.kind = 'ended'
    JOIN places ON places.id = move.outlet_id AND move.at >= places.from_at
    LEFT JOIN recounted ON recounted.outlet_id = move.outlet_id AND recounted.item_variant_id = size.id
  WHERE move.at > COALESCE(recounted.at, '') AND NOT EXISTS (
    SELECT 1 FROM stock_moves again WHERE again.item_variant_id = size.id AND again.kind = 'opening'
      AND again.at > move.at AND again.at < places.to_at AND again.outlet_id = places.id)
  GROUP BY 2, 3
)`;

const SHELVES = `shelves AS (
  SELECT level.outlet_id, level.item_variant_id, level.quantity, awaits_count, avg_micros, '9' AS until, '' AS ended_by
  FROM places CROSS JOIN stock_levels level ON level.outlet_id = places.id
    LEFT JOIN ended ON ended.outlet_id = level.outlet_id AND ended.item_variant_id = level.item_variant_id
  WHERE ended.id IS NULL
  UNION ALL
  SELECT outlet_id, item_variant_id, CAST(-quantity AS TEXT), level ->> 'awaits_count',
    COALESCE(NULLIF(unit_cost_micros, 0), level ->> 'avg_micros'), at, ended.id
  FROM ended LEFT JOIN ended_shelves known ON known.id = ended.id
)`;

/**
 * What was found by a first count had been there all the time. Where goods are counted again, what lay there when they were
 * put away is no loss either: how many there were to begin with follows from those that are there.
 */
const MOVED = `WITH ${PLACES}, ${RECOUNTED}, ${ENDED}, ${SHELVES}
SELECT level.outlet_id, level.item_variant_id, level.quantity, level.awaits_count, level.avg_micros,
  CASE WHEN move.at < places.to_at THEN IIF(move.kind = 'ended', 'opening', move.kind) WHEN move.kind = 'opening' THEN 'unknown'
    WHEN move.at >= places.to_at THEN 'later' END AS kind,
  move.quantity < 0 AS has_left, TOTAL(move.quantity) AS moved,
  TOTAL(move.quantity * move.unit_cost_micros) AS micros, COUNT(move.id) - COUNT(move.unit_cost_micros) AS uncosted,
  TOTAL(IIF(move.unit_cost_micros IS NULL, move.quantity, 0)) AS unpriced,
  MIN(IIF(move.unit_cost_micros IS NULL, NULL, move.at)) AS since, move.unit_cost_micros AS cost
FROM shelves level JOIN places ON places.id = level.outlet_id
  LEFT JOIN recounted ON recounted.outlet_id = level.outlet_id AND recounted.item_variant_id = level.item_variant_id
  LEFT JOIN stock_moves move ON move.outlet_id = level.outlet_id AND move.item_variant_id = level.item_variant_id
    AND move.at >= places.from_at AND move.at > COALESCE(recounted.at, '') AND move.at <= level.until AND move.id <> ended_by
GROUP BY 1, 2, 6`;

/** What changed the worth of a shelf beside its moves, since the days began and since they were over. */
interface Beside {
  key: string;
  all: number;
  later: number;
}
const NOTHING = { all: 0, later: 0 };

const besideMoves = (db: Db, span: SalesSpan): ReadonlyMap<string, Beside> =>
  new Map(
    db
      .select<Beside>(
        `WITH ${PLACES}, ${RECOUNTED}, ${ENDED}
        SELECT value.outlet_id || ' ' || value.item_variant_id AS key, TOTAL(amount) AS "all",
          TOTAL(IIF(value.at >= places.to_at, amount, 0)) AS later
        FROM places CROSS JOIN stock_values value ON value.outlet_id = places.id AND value.at >= places.from_at
          LEFT JOIN recounted ON recounted.outlet_id = value.outlet_id AND recounted.item_variant_id = value.item_variant_id
          LEFT JOIN ended ON ended.outlet_id = value.outlet_id AND ended.item_variant_id = value.item_variant_id
        WHERE value.at > COALESCE(recounted.at, '') AND value.at <= COALESCE(ended.at, '9')
        GROUP BY 1`,
        { places: placesOf(span) },
      )
      .map((beside) => [beside.key, beside]),
  );

interface Goods {
  id: string;
  item_id: string;
  names: string;
  sizes: string | null;
  kind: string;
  base_unit_label: string | null;
  weight_unit_label: string | null;
}

type Figures = Map<StockMovementKind, { quantity: number; minor: number }>;

function stockMovement(db: Db, span: SalesSpan): StockMovementReport {
  const shelves = new Map<string, Moved[]>();
  for (const move of db.select<Moved>(MOVED, { places: placesOf(span) })) {
    const key = `${move.outlet_id} ${move.item_variant_id}`;
    shelves.set(key, [...(shelves.get(key) ?? []), move]);
  }
  const sizes = new Map<string, { figures: Figures; isUncosted: boolean }>();
  const besides = besideMoves(db, span);
  for (const [key, moves] of shelves) {
    const shelf = shelfOf(db, moves, besides.get(key));
    if (!shelf) continue;
    const { item_variant_id } = moves[0]!;
    const size = sizes.get(item_variant_id) ?? { figures: new Map(), isUncosted: false };
    for (const [kind, figure] of shelf.figures) add(size.figures, kind, figure);
    sizes.set(item_variant_id, { ...size, isUncosted: size.isUncosted || shelf.isUncosted });
  }
  const reasons = reasonsOf(db, span);
  const totals: Figures = new Map(STOCK_MOVEMENT_KINDS.map((kind) => [kind, { quantity: 0, minor: 0 }]));
  const rows = goodsOf(db).flatMap((goods): StockMovementRow[] => {
    const size = sizes.get(goods.id);
    if (!size) return [];
    for (const [kind, figure] of size.figures) add(totals, kind, figure);
    return [
      {
        item_id: goods.item_id,
        item_variant_id: goods.id,
        item_name: JSON.parse(goods.names),
        ...(goods.sizes && { variant_name: JSON.parse(goods.sizes) }),
        unit: stockUnitOf(goods),
        moves: viewOf(size.figures),
        reasons: reasons
          .filter(({ item_variant_id }) => item_variant_id === goods.id)
          .map(({ reason, quantity }) => ({ reason, qty: quantityText(quantity) })),
        is_uncosted: size.isUncosted,
      },
    ];
  });
  const uncosted_count = rows.filter(({ is_uncosted }) => is_uncosted).length;
  return { from: span.from, to: span.to, rows, totals: viewOf(totals), uncosted_count };
}

/** Undefined where nothing was there and nothing moved, or nobody had said yet how many there were. */
function shelfOf(
  db: Db,
  moves: readonly Moved[],
  beside: Omit<Beside, 'key'> = NOTHING,
): { figures: Figures; isUncosted: boolean } | undefined {
  const level = moves[0]!;
  const figures: Figures = new Map();
  let closing = Number(level.quantity);
  let isUncosted = false;
  const costToday = level.avg_micros || costNow(db, level, level).unit_cost_micros;
  // Where nobody had said yet what they had cost, the next ones to leave tell it.
  const costAt = (later: readonly Moved[]) => {
    const known = later.filter(({ has_left, cost }) => has_left && cost !== null);
    const next = known.sort((a, b) => (a.since! < b.since! ? -1 : 1))[0];
    return next?.cost ?? costToday;
  };
  // What was sold before its first bill came cost as much as that bill says: no price has changed.
  const firstCost = costAt(moves);
  for (const { kind, moved, micros, uncosted, unpriced } of moves) {
    if (kind === 'unknown') return;
    if (kind === 'later') closing -= moved;
    else if (kind && kind !== 'opening') {
      const isPricedNow = kind === 'sold' && firstCost !== null;
      const worth = micros + (isPricedNow ? unpriced * firstCost : 0);
      add(figures, kind, { quantity: moved, minor: worth / MICROS_PER_RUPIAH });
      isUncosted ||= uncosted > 0 && !isPricedNow;
    }
  }
  const opening = [...figures.values()].reduce((left, { quantity }) => left - quantity, closing);
  const moved = addAmounts([...figures.values()].map(({ minor }) => minor));
  const ends = { opening: quantityText(opening), closing: quantityText(closing) };
  if (figures.size === 0 && ends.opening === '0' && ends.closing === '0') return;

  /** As the balance sheet has it: what they are worth today, less all that has changed that since. */
  const worthBefore = (later: readonly Moved[], besides: number) =>
    Math.round(
      (Number(level.quantity) * (costToday ?? 0) -
        addAmounts(later.map(({ kind, micros }) => (kind === 'opening' ? 0 : micros)))) /
        MICROS_PER_RUPIAH -
        besides,
    );
  for (const end of ['opening', 'closing'] as const) {
    const quantity = Number(ends[end]);
    const later = end === 'opening' ? moves : moves.filter(({ kind }) => kind === 'later');
    const cost = quantity > 0 ? costAt(later) : 0;
    const worth = worthBefore(later, end === 'opening' ? beside.all : beside.later);
    const minor = worth > 0 ? worth : (quantity * (cost ?? 0)) / MICROS_PER_RUPIAH;
    figures.set(end, { quantity, minor: quantity > 0 ? minor : 0 });
    isUncosted ||= cost === null;
  }
  if (level.awaits_count && closing < 0) {
    // More has left than came, so others had lain there, and nobody knows how many still do.
    const there = Math.max(0, opening - closing);
    figures.set('opening', { quantity: there, minor: there && Math.max(0, -moved) });
    figures.delete('closing');
  }
  return { figures, isUncosted };
}

function add(figures: Figures, kind: StockMovementKind, more: { quantity: number; minor: number }): void {
  const { quantity, minor } = figures.get(kind) ?? { quantity: 0, minor: 0 };
  figures.set(kind, { quantity: quantity + more.quantity, minor: minor + more.minor });
}

const viewOf = (figures: Figures) =>
  Object.fromEntries(
    [...figures].map(([kind, { quantity, minor }]) => [
      kind,
      { qty: quantityText(quantity), value_minor: Math.round(minor) },
    ]),
  ) as StockMovementReport['totals'];

/** The most frequent first. */
const reasonsOf = (db: Db, span: SalesSpan) =>
  db.select<{ item_variant_id: string; reason: string; quantity: number }>(
    `WITH ${PLACES}
     SELECT said.item_variant_id, said.reason, TOTAL(-move.quantity) AS quantity
     FROM places CROSS JOIN stock_movements said
         ON said.outlet_id = places.id AND said.moved_at >= places.from_at AND said.moved_at < places.to_at
       CROSS JOIN stock_moves move ON move.source_id = said.id AND move.kind = 'waste'
     WHERE said.reason <> '' GROUP BY 1, 2 ORDER BY 3 DESC`,
    { places: placesOf(span) },
  );

const goodsOf = (db: Db): Goods[] =>
  db.select<Goods>(
    `SELECT size.id, items.id AS item_id, items.name_localized AS names, size.name_localized AS sizes, items.kind,
       items.base_unit_label, items.weight_unit_label
     FROM items CROSS JOIN item_variants AS size ON size.item_id = items.id`,
  );
