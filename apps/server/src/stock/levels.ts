/*
 * Answers what an outlet has of its counted sizes, either in full or only what changed since a
 * cursor that the caller sends back. The cursor is settled first, because it decides whether the
 * one big query starts from the changed sizes or from all. That query joins each shelf with what
 * open bills, promises, reservations and parcels claim of it, and its rows are then turned into
 * the wire shape, with an extra step for goods counted in pieces beside their weight. Levels
 * derived from other sizes are read separately and replace stored ones. A lookup of some items
 * shares the query and leaves costs out.
 */
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { wholePieces } from '@meradin/domain/stock/dualUnit';
import type { DualUnit } from '@meradin/wire/catalog/dualUnit';
import type { InventoryLevel, InventoryLevelList, InventoryLevelQuery } from '@meradin/wire/stock/inventory';
import { quantityText } from '../bills/lines.ts';
import { cursorAt, sinceCursor } from '../core/store/cursors.ts';
import type { Db } from '../core/store/store.ts';
import { nameIn } from './nameIn.ts';
import { weightOfOne } from './pieces.ts';
import { PROMISED, RESERVED } from './promised.ts';
import { derivedLevels } from './recipes/derivedLevels.ts';
import { stockUnitOf } from './recipes/ingredients.ts';
import { IS_UNKNOWN } from './unknownShelves.ts';

/**
 * One row of the query in `storedLevels`. The shelf and the claims on it come from LEFT JOINs, so
 * null there means that no row was found. The names have to match the aliases in the SELECT, since
 * the compiler can't see into the SQL text.
 */
interface StoredLevel {
  item_id: string;
  item_variant_id: string;
  item_names: string;
  sizes: string | null;
  sku: string;
  base_unit_label: string | null;
  reorder_threshold: number | null;
  variant_min_stock: number | null;
  /** Null where nobody has counted. */
  on_shelf: string | null;
  awaits_count: number | null;
  is_unknown: 0 | 1;
  last_movement_at: string | null;
  /**
   * Already off the shelf, though not paid in full; kept as a positive figure. Each move is scaled
   * to what its line holds now: a move of -500 made for 2, on a line that is down to 1, counts as
   * 500 * 1 / 2 = 250.
   */
  on_bills: number | null;
  /**
   * Without the bill that the caller excludes. With 3 on that bill and 2 on another, `on_bills` is
   * 5 and this is 2.
   */
  on_other_bills: number | null;
  /** Bought with things that customers have left here: on the shelf until they are fetched. */
  promised: number | null;
  promised_orders: number | null;
  /** Has come for customers who ordered it, and how much they have ordered in all. */
  reserved: number | null;
  ordered: number | null;
  online: number | null;
  /**
   * JSON text, or null for what isn't counted in pieces.
   */
  dual_unit: string | null;
  kind: string;
  weight_unit_label: string | null;
  /** Like the quantities. */
  shelf_pieces: number | null;
  pieces_on_bills: number | null;
  pieces_on_other_bills: number | null;
  /**
   * Zero counts as unknown, just like null: the cost then falls back on `unit_cost_minor`.
   */
  avg_micros: number | null;
  unit_cost_minor: number | null;
  has_recipe: 0 | 1;
}

/** Wanted for parcels that the courier doesn't have yet. */
const ONLINE = `online AS (
  SELECT listing.item_variant_id, SUM(line.quantity - line.cancelled) AS quantity
  FROM marketplace_orders parcel
    CROSS JOIN marketplace_order_lines line ON line.marketplace_order_id = parcel.id
    CROSS JOIN marketplace_listings listing ON listing.id = line.listing_id
  WHERE parcel.outlet_id = :outlet AND parcel.status = 'to_pack' AND listing.item_variant_id IS NOT NULL
  GROUP BY listing.item_variant_id
)`;

/**
 * Needs the aliases `items` and `size` in whatever query it is put into. The list and `goneSince`
 * share it, so that a size which drops out of the one turns up in the other.
 */
const IS_COUNTED = 'items.is_inventory_tracked AND items.archived_at IS NULL AND size.archived_at IS NULL';

/** By a count, a move, a bill that holds it, an order that waits for it, or its item. */
const CHANGED = `changed AS (
  SELECT item_variant_id AS id FROM stock_levels WHERE outlet_id = :outlet AND updated_at >= :since
  UNION
  SELECT move.item_variant_id FROM orders
    CROSS JOIN order_items line ON line.order_id = orders.id
    CROSS JOIN stock_moves move ON move.source_id = line.stock_line_id
  WHERE orders.outlet_id = :outlet AND orders.updated_at >= :since
  UNION
  SELECT line.item_variant_id FROM orders CROSS JOIN order_items line ON line.order_id = orders.id
  WHERE orders.outlet_id = :outlet AND orders.updated_at >= :since AND orders.titipan IS NOT NULL
  UNION
  SELECT listing.item_variant_id FROM marketplace_orders parcel
    CROSS JOIN marketplace_order_lines line ON line.marketplace_order_id = parcel.id
    CROSS JOIN marketplace_listings listing ON listing.id = line.listing_id
  WHERE parcel.outlet_id = :outlet AND parcel.updated_at >= :since
  UNION
  SELECT item_variants.id FROM items CROSS JOIN item_variants ON item_variants.item_id = items.id
  WHERE items.updated_at >= :since
)`;

/**
 * What the outlet has of all counted sizes, and of those that are made of counted ones. Tills ask after each change,
 * so they get what has changed.
 */
export function levelsOf(db: Db, query: InventoryLevelQuery, seesCosts: boolean): InventoryLevelList {
  const { outlet_id: outlet, changed_since = '', item_id = '', exclude_order = '' } = query;
  // On a shared till, whoever sees costs takes over from somebody who doesn't: then all is read anew.
  const reader = seesCosts ? '~costs' : '~';
  // A cursor counts only if it ends with the mark of this kind of reader: one that ends in
  // "~costs" doesn't end in "~", nor the other way round. If it doesn't fit, `since` is empty, and
  // that means a full answer everywhere below.
  const since = changed_since.endsWith(reader)
    ? sinceCursor(db, changed_since, (time) => lastChange(db, outlet, time))
    : '';
  // `since` is bound only together with `CHANGED`, the text that names it as a parameter.
  const rows = storedLevels(
    db,
    { outlet, excluded: exclude_order, item: item_id, ...(since && { since }) },
    since && CHANGED,
  );
  // Gets the settled `since` in place of the caller's cursor, so that both halves of the answer
  // are partial or full together.
  const derived = derivedLevels(db, { ...query, changed_since: since }, since && CHANGED);
  const isDerived = new Set(derived.map((level) => level.item_variant_id));
  // A size can come from both sources. The derived level wins, or the size would be listed twice.
  const counted = rows.filter((row) => !isDerived.has(row.item_variant_id));
  // Only a partial answer needs `gone`, as a full one replaces what the till had. Derived sizes
  // are taken out of it: one that isn't tracked itself fails `IS_COUNTED`, yet it is among the
  // levels of this very answer.
  return {
    levels: [...counted.map((row) => viewOf(row, seesCosts)), ...derived],
    is_partial: since !== '',
    gone: since ? goneSince(db, since).filter((id) => !isDerived.has(id)) : [],
    cursor: cursorAt(db, lastChange(db, outlet)) + reader,
  };
}

/** `changed` is a table expression with the ids of the sizes that are asked for; without it, all are. */
const storedLevels = (
  db: Db,
  about: { outlet: string; excluded: string; item: string; since?: string; items?: string },
  changed: string,
): StoredLevel[] =>
  db.select<StoredLevel>(
    `WITH ${changed && `${changed}, `}held AS (
       SELECT move.item_variant_id, SUM(-move.quantity * line.quantity / move.source_quantity) AS on_bills,
         SUM(-move.quantity * line.quantity / move.source_quantity * (orders.id <> :excluded)) AS on_other_bills,
         SUM(-move.pieces * line.quantity / move.source_quantity) AS pieces_on_bills,
         SUM(-move.pieces * line.quantity / move.source_quantity * (orders.id <> :excluded)) AS pieces_on_other_bills
       FROM orders
         CROSS JOIN order_items line ON line.order_id = orders.id AND line.kitchen_state NOT IN ('cancelled', 'held')
         CROSS JOIN stock_moves move ON move.source_id = line.stock_line_id AND move.quantity < 0
       WHERE orders.outlet_id = :outlet AND orders.status IN ('open', 'partial_paid')
       GROUP BY move.item_variant_id
     ), ${PROMISED}, ${RESERVED}, ${ONLINE}
     SELECT items.id AS item_id, size.id AS item_variant_id, items.name_localized AS item_names,
       size.name_localized AS sizes, COALESCE(size.sku, '') AS sku, items.base_unit_label, items.reorder_threshold,
       level.variant_min_stock, level.quantity AS on_shelf, level.awaits_count, ${IS_UNKNOWN} AS is_unknown, level.last_movement_at, held.on_bills,
       held.on_other_bills, items.dual_unit, items.kind, items.weight_unit_label, level.pieces AS shelf_pieces,
       held.pieces_on_bills, held.pieces_on_other_bills, level.avg_micros, COALESCE(size.unit_cost_minor, items.unit_cost_minor) AS unit_cost_minor,
       promised.quantity AS promised, promised.orders AS promised_orders,
       reserved.quantity AS reserved, reserved.ordered, online.quantity AS online,
       EXISTS (SELECT 1 FROM recipe_rows WHERE parent_variant_id = size.id) AS has_recipe
     FROM ${changed ? 'changed CROSS JOIN item_variants AS size ON size.id = changed.id' : 'item_variants AS size'}
     JOIN items ON items.id = size.item_id
     LEFT JOIN stock_levels AS level ON level.item_variant_id = size.id AND level.outlet_id = :outlet
     LEFT JOIN held ON held.item_variant_id = size.id
     LEFT JOIN promised ON promised.item_variant_id = size.id
     LEFT JOIN reserved ON reserved.item_variant_id = size.id
     LEFT JOIN online ON online.item_variant_id = size.id
     WHERE ${IS_COUNTED} AND (:item = '' OR items.id = :item)`,
    about,
  );

/** Of some items that are counted, without reading the others. */
export const levelsOfItems = (db: Db, outlet: string, items: readonly string[]): InventoryLevel[] =>
  storedLevels(
    db,
    { outlet, excluded: '', item: '', items: JSON.stringify(items) },
    'changed AS (SELECT size.id FROM json_each(:items) CROSS JOIN item_variants AS size ON size.item_id = value)',
  ).map((row) => viewOf(row, false));

/**
 * Open bills have already drawn from the shelf, so their goods are added back to `quantity` and
 * told apart as held. With 7 on the shelf and 3 on open bills, 2 of them on others than the
 * excluded one, `quantity` is 10 and 2 are held, beside what is promised or reserved.
 */
function viewOf(row: StoredLevel, seesCosts: boolean): InventoryLevel {
  const { on_shelf, on_bills, on_other_bills, avg_micros, unit_cost_minor } = row;
  // An uncounted shelf is reckoned as zero, and `never_counted` tells the difference. This can be
  // below zero.
  const left = Number(on_shelf ?? 0);
  // The value goes by what is left on the shelf, without open bills: 4 left at 2.5 are worth 10,
  // and -3 left are worth 0. Without a cost there is no value at all, rather than zero.
  const cost = avg_micros ? avg_micros / MICROS_PER_RUPIAH : unit_cost_minor;
  const promised = row.promised ?? 0;
  // Null or zero leaves the matching field out of the answer. What parcels want is told on its own
  // and isn't part of `held`.
  const { reserved, ordered, online } = row;
  // Compared as text further down, so whatever `quantityText` writes as "0" makes the field null.
  const held = quantityText((on_other_bills ?? 0) + promised + (reserved ?? 0));
  const inPieces = row.dual_unit === null ? undefined : piecesView(row, JSON.parse(row.dual_unit));
  // The fields for pieces have to be spread last: they replace the unit label, and the threshold
  // where the minimum is set in pieces.
  return {
    item_id: row.item_id,
    item_variant_id: row.item_variant_id,
    item_name: nameIn(row.item_names),
    variant_name: row.sizes ? nameIn(row.sizes) : undefined,
    sku: row.sku,
    quantity: quantityText(left + (on_bills ?? 0)),
    base_unit_label: row.base_unit_label ?? undefined,
    stock_value_minor: seesCosts && cost ? Math.round(Math.max(0, left) * cost) : undefined,
    reorder_threshold: row.reorder_threshold,
    variant_min_stock: row.variant_min_stock ?? undefined,
    never_counted: on_shelf === null || row.is_unknown === 1,
    ...(row.awaits_count && { awaits_count: true }),
    last_movement_at: row.last_movement_at,
    held_in_open_bills: held === '0' ? null : { qty: held, ...inPieces?.held },
    ...(promised > 0 && {
      held_in_open_titipan: { qty: quantityText(promised), titipan_count: row.promised_orders ?? 0 },
    }),
    ...(reserved && { reserved_for_preorders: { qty: quantityText(reserved) } }),
    ...(ordered && { preorder_demand: { qty: quantityText(ordered) } }),
    ...(online && { held_for_marketplace: { qty: quantityText(online) } }),
    ...(row.has_recipe === 1 && { is_made_here: true }),
    ...inPieces?.level,
  };
}

/** Of what is counted in pieces beside its weight. */
function piecesView(row: StoredLevel, dual: DualUnit) {
  const { on_shelf, on_bills, on_other_bills, shelf_pieces, pieces_on_bills, pieces_on_other_bills } = row;
  const shelf = { quantity: Number(on_shelf ?? 0), pieces: shelf_pieces ?? 0 };
  // With the goods on open bills, like `quantity` in `viewOf`.
  const all = { quantity: shelf.quantity + (on_bills ?? 0), pieces: shelf.pieces + (pieces_on_bills ?? 0) };
  // What other bills leave over. The larger of this and the whole pieces of `all` is shown, so the
  // pieces held, which are the difference, can't fall below zero.
  const left = wholePieces({
    quantity: all.quantity - (on_other_bills ?? 0),
    pieces: all.pieces - (pieces_on_other_bills ?? 0),
  });
  // Two thirds that are left and one that is ordered are one melon.
  const pieces = Math.max(left, wholePieces(all));
  // An average needs both a weight and pieces above zero. Otherwise it is left out, and only the
  // nominal weight is sent.
  const isKnown = all.quantity > 0 && all.pieces > 0;
  const one = weightOfOne(dual, all);
  // Turned into a weight below, with half a piece on top: at a minimum of 2 and 1.5 for each
  // piece, the threshold is 2.5 * 1.5 = 3.75, so two and a third pieces, 3.5, are still under it.
  // A minimum of zero or null is passed on as it is.
  const minimum = dual.low_stock_unit === 'piece' ? dual.reorder_threshold_pieces : undefined;
  return {
    held: { pieces: String(pieces - left) },
    level: {
      piece_unit_label: dual.label,
      base_unit_label: stockUnitOf(row),
      pieces: String(pieces),
      avg_qty_per_piece: isKnown ? quantityText(one) : undefined,
      nominal_qty_per_piece: dual.nominal_qty_per_piece,
      reorder_threshold_pieces: minimum,
      // Two and a third still read "2".
      ...(minimum !== undefined && {
        reorder_threshold: minimum && Number(quantityText((minimum + 0.5) * one)),
      }),
    },
  };
}

/**
 * `IS NOT TRUE` also catches a tracking flag that is null, which a plain NOT would miss. Sizes are
 * found by the time of their item, so a change to a size shows here only when `items.updated_at`
 * moves with it.
 */
const goneSince = (db: Db, since: string): string[] =>
  db
    .select<{ id: string }>(
      `SELECT size.id FROM items CROSS JOIN item_variants AS size ON size.item_id = items.id
       WHERE items.updated_at >= :since AND (${IS_COUNTED}) IS NOT TRUE`,
      { since },
    )
    .map(({ id }) => id);

/** The same while nothing changes, so that the answer stays the same, too. */
function lastChange(db: Db, outlet: string, before = '~'): string {
  // These are the four tables whose times `CHANGED` looks at. A source added there needs a branch
  // here, or the cursor stands still when nothing else changes. The default "~" sorts after the
  // digits that times begin with, so it shuts nothing out.
  const [last] = db.select<{ at: string | null }>(
    `SELECT MAX(at) AS at FROM (
       SELECT MAX(updated_at) AS at FROM stock_levels WHERE outlet_id = :outlet AND updated_at < :before
       UNION ALL SELECT MAX(updated_at) FROM orders WHERE outlet_id = :outlet AND updated_at < :before
       UNION ALL SELECT MAX(updated_at) FROM marketplace_orders WHERE outlet_id = :outlet AND updated_at < :before
       UNION ALL SELECT MAX(updated_at) FROM items WHERE updated_at < :before)`,
    { outlet, before },
  );
  // MAX over no rows is null, as in a business without any data yet.
  return last?.at ?? '';
}
