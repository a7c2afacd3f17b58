import { Id, Nullable, Time } from '@meradin/wire/fields';
import {
  ExpiryQuery,
  ExpiryReport,
  ExpiryRow,
  InventoryLevel,
  InventoryLevelList,
  InventoryLevelQuery,
} from '@meradin/wire/stock/inventory';
import Type from 'typebox';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';

const { quantity, reorder_threshold, variant_min_stock, last_movement_at } = InventoryLevel.properties;

/** A size without a row was never counted at the outlet. */
export const stockLevels = table(
  'stock_levels',
  Type.Object({
    id: Id,
    outlet_id: Id,
    item_variant_id: Id,
    quantity,
    reorder_threshold,
    variant_min_stock: Nullable(variant_min_stock),
    last_movement_at,
  }),
  { unique: [['outlet_id', 'item_variant_id']] },
);

export const stockBatches = table(
  'stock_batches',
  Type.Object({
    id: Id,
    outlet_id: Id,
    item_variant_id: Id,
    batch_code: Type.String(),
    expiry_date: Nullable(ExpiryRow.properties.expiry_date),
    quantity_remaining: quantity,
    /** What is left in it has cost this much. */
    value_minor: Nullable(Type.Integer()),
    received_at: Time,
  }),
  { indexes: [['outlet_id', 'expiry_date']] },
);

export const inventoryRoutes = resource('inventory', (route) => {
  route.get('/v1/inventory/levels', { query: InventoryLevelQuery, answer: InventoryLevelList }, (call) => {
    const { db, query } = call;
    db.get(outlets, query.outlet_id);
    return { levels: levelsOf(db, query.outlet_id, query.exclude_order) };
  });

  route.get('/v1/inventory/expiry-report', { query: ExpiryQuery, answer: ExpiryReport }, (call) => {
    const { db, query, now } = call;
    const { id, utc_offset_min = 420 } = db.get(outlets, query.outlet_id);
    const today = new Date(Date.parse(now) + utc_offset_min * 60_000).toISOString().slice(0, 10);
    return { rows: expiringAt(db, id, today, query.within_days ?? 30) };
  });
});

interface StoredNames {
  item_names: string;
  sku: string;
}

function levelsOf(db: Db, outletId: string, excludedOrder = ''): InventoryLevel[] {
  const rows = db.select<StoredNames & Omit<InventoryLevel, 'item_name'> & { sizes: string; held: number }>(
    `WITH held AS (
       SELECT item_variant_id, ROUND(SUM(quantity), 6) AS qty FROM order_items
       WHERE kitchen_state <> 'cancelled' AND order_id IN (
         SELECT id FROM orders
         WHERE outlet_id = :outlet AND status IN ('open', 'partial_paid') AND id <> :excluded
       )
       GROUP BY item_variant_id
     )
     SELECT items.id AS item_id, size.id AS item_variant_id, items.name_localized AS item_names,
       size.name_localized AS sizes, COALESCE(size.sku, '') AS sku, COALESCE(level.quantity, '0') AS quantity,
       level.reorder_threshold, level.variant_min_stock, level.last_movement_at,
       level.id IS NULL AS never_counted, held.qty AS held
     FROM item_variants AS size
     JOIN items ON items.id = size.item_id
     LEFT JOIN stock_levels AS level ON level.item_variant_id = size.id AND level.outlet_id = :outlet
     LEFT JOIN held ON held.item_variant_id = size.id
     WHERE size.archived_at IS NULL AND items.archived_at IS NULL`,
    { outlet: outletId, excluded: excludedOrder },
  );
  return rows.map(({ item_names, sizes, held, variant_min_stock, never_counted, ...level }) => ({
    ...level,
    item_name: nameIn(item_names),
    variant_name: sizes ? nameIn(sizes) : undefined,
    variant_min_stock: variant_min_stock ?? undefined,
    never_counted: Boolean(never_counted),
    held_in_open_bills: held ? { qty: `${held}` } : null,
  }));
}

function expiringAt(db: Db, outletId: string, today: string, withinDays: number): ExpiryRow[] {
  const daysUntil = (day: string) => Math.round((Date.parse(day) - Date.parse(today)) / 86_400_000);
  const rows = db.select<StoredNames & Omit<ExpiryRow, 'item_name' | 'days_to_expiry' | 'expired'>>(
    `SELECT batch.id, items.name_localized AS item_names, COALESCE(size.sku, '') AS sku, batch.batch_code,
       batch.expiry_date, batch.quantity_remaining AS available_qty, batch.value_minor
     FROM stock_batches AS batch
     JOIN item_variants AS size ON size.id = batch.item_variant_id
     JOIN items ON items.id = size.item_id
     WHERE batch.outlet_id = :outlet AND CAST(batch.quantity_remaining AS REAL) > 0
       AND batch.expiry_date <= date(:today, :within)
     ORDER BY batch.expiry_date`,
    { outlet: outletId, today, within: `+${withinDays} days` },
  );
  return rows.map(({ item_names, value_minor, ...row }) => {
    const days = daysUntil(row.expiry_date);
    return {
      ...row,
      item_name: nameIn(item_names),
      value_minor: value_minor ?? undefined,
      days_to_expiry: days,
      expired: days < 0,
    };
  });
}

/** The name in Indonesian, else in whatever language there is one. */
function nameIn(stored: string): string {
  const names: Record<string, string> = JSON.parse(stored);
  return names['id-ID'] ?? Object.values(names)[0] ?? '';
}
