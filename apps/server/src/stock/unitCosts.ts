import { outletUnitCost, tenantUnitCost, type UnitCost } from '@meradin/domain/costing/unitCost';
import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { type ItemRow, items, itemVariants, type VariantRow } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';

/** What one costs on average is missing where only a price is known. */
export interface CostedStock {
  quantity: string;
  avg_micros?: number | null;
}

type Entry = Pick<VariantRow, 'unit_cost_minor' | 'unit_cost_micros'> | undefined;

/** As somebody has entered it for the size, else for the item. */
export function catalogCostMicros(size: Entry, item: Entry): number | null {
  for (const entry of [size, item]) {
    const { unit_cost_minor: minor = 0, unit_cost_micros: micros = 0 } = entry ?? {};
    if (micros > 0 && Math.round(micros / MICROS_PER_RUPIAH) === minor) return micros;
    const whole = minor * MICROS_PER_RUPIAH;
    if (whole > 0 && Number.isSafeInteger(whole)) return whole;
  }
  return null;
}

/** What one costs an outlet today: by what was paid for those on the shelf, else for the last ones, else as entered. */
export function costNow(
  db: Db,
  { outlet_id, item_variant_id }: { outlet_id: string; item_variant_id: string },
  level: CostedStock | undefined,
) {
  const size = db.find(itemVariants, item_variant_id);
  const item = size && db.find(items, size.item_id);
  const tracked = item?.is_inventory_tracked === true;
  const avgMicros = level?.avg_micros ?? null;
  const isAsked = tracked && !avgMicros;
  const cost = outletUnitCost({
    tracked,
    avgMicros,
    outletLastReceiptMicros: isAsked ? lastPaid(db, item_variant_id, outlet_id) : null,
    tenantLastReceiptMicros: isAsked ? lastPaid(db, item_variant_id) : null,
    catalogMicros: catalogCostMicros(size, item),
  });
  return {
    unit_cost_micros: cost.source === 'none' ? null : cost.unit_cost_micros,
    cost_source: cost.source,
  };
}

/** What one costs the whole business, for recipes, which are the same everywhere. */
export function costEverywhere(db: Db, size: VariantRow, item: ItemRow): UnitCost {
  const tracked = item.is_inventory_tracked === true;
  const levels = tracked
    ? db.select<{ outlet_id: string; quantity: string; avg_micros: number | null }>(
        `SELECT level.outlet_id, level.quantity, level.avg_micros FROM outlets
           CROSS JOIN stock_levels level ON level.outlet_id = outlets.id AND level.item_variant_id = :size`,
        { size: size.id },
      )
    : [];
  const isAsked = tracked && levels.every(({ avg_micros }) => !avg_micros);
  return tenantUnitCost({
    tracked,
    outlets: levels.map(({ outlet_id, quantity, avg_micros }) => ({
      quantity,
      avg_micros,
      last_receipt_micros: isAsked ? lastPaid(db, size.id, outlet_id) : null,
    })),
    tenantLastReceiptMicros: isAsked ? lastPaid(db, size.id) : null,
    catalogMicros: catalogCostMicros(size, item),
  });
}

/** Nothing where it is kept in another unit since: a kilogram doesn't cost what a piece did. */
function lastPaid(db: Db, size: string, outlet = ''): number | null {
  const [last] = db.select<{ micros: number; is_other_unit: number }>(
    `SELECT unit_cost_micros AS micros, EXISTS (
       SELECT 1 FROM stock_moves since WHERE since.item_variant_id = :size AND since.kind = 'adjustment'
         AND since.at >= paid.at AND since.source_quantity IS NOT NULL
     ) AS is_other_unit
     FROM stock_moves paid
     WHERE item_variant_id = :size AND kind = 'received' AND unit_cost_micros > 0
       AND (:outlet = '' OR outlet_id = :outlet)
     ORDER BY at DESC LIMIT 1`,
    { size, outlet },
  );
  return last && !last.is_other_unit ? last.micros : null;
}
