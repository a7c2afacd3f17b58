import type { InventoryLevel, InventoryLevelQuery } from '@meradin/wire/stock/inventory';
import { quantityText } from '../../bills/lines.ts';
import type { Db } from '../../core/store/store.ts';
import { nameIn } from '../nameIn.ts';
import { IS_UNKNOWN } from '../unknownShelves.ts';

interface StoredPart {
  item_id: string;
  item_variant_id: string;
  item_names: string;
  sizes: string | null;
  sku: string;
  reorder_threshold: number | null;
  /** How much of the ingredient goes into one. Null for a size without a recipe. */
  needs: number | null;
  /** Null where nobody has counted it, or does so no more. */
  left: string | null;
  ingredient_id: string | null;
  last_movement_at: string | null;
}

/** Made when somebody orders it, so nobody counts it. */
const IS_MADE = `COALESCE(items.stock_mode, CASE WHEN items.is_inventory_tracked THEN 'from_stock' ELSE '' END) <> 'from_stock'`;
/** Of `items`: their stock is what their ingredients allow, as `derivedLevels` has it. */
export const IS_DERIVED = `${IS_MADE} AND EXISTS (
  SELECT 1 FROM item_variants made CROSS JOIN recipe_rows ON parent_variant_id = made.id
  WHERE made.item_id = items.id AND made.archived_at IS NULL)`;
/** How much of an ingredient goes into one. */
const NEEDS = 'row.quantity * 100.0 / COALESCE(row.yield_pct, 100) / COALESCE(batch.quantity, 1)';

/**
 * Of dishes that are made to order: what their scarcest counted ingredient allows. `changed` is a table expression
 * with the ids of what has changed, from which the way leads to the dishes through an index.
 */
export function derivedLevels(db: Db, query: InventoryLevelQuery, changed: string): InventoryLevel[] {
  const { outlet_id: outlet, changed_since: since = '', item_id: item = '' } = query;
  const dishes = changed
    ? `${changed}, touched(id) AS (
         SELECT id FROM changed
         UNION SELECT parent_variant_id FROM touched CROSS JOIN recipe_rows ON component_item_variant_id = touched.id)`
    : 'touched AS (SELECT DISTINCT parent_variant_id AS id FROM recipe_rows)';
  const parts = db.select<StoredPart>(
    `WITH RECURSIVE ${dishes}, dish AS (SELECT DISTINCT item_id AS id FROM touched CROSS JOIN item_variants USING (id)),
     part(dish, id, needs) AS (
       SELECT size.id, row.component_item_variant_id, ${NEEDS}
       FROM dish CROSS JOIN item_variants AS size ON size.item_id = dish.id
         CROSS JOIN recipe_rows AS row ON row.parent_variant_id = size.id
         LEFT JOIN recipe_yields AS batch ON batch.parent_variant_id = size.id
       UNION ALL
       SELECT part.dish, row.component_item_variant_id, part.needs * ${NEEDS}
       FROM part CROSS JOIN item_variants AS made ON made.id = part.id CROSS JOIN items ON items.id = made.item_id
         CROSS JOIN recipe_rows AS row ON row.parent_variant_id = part.id
         LEFT JOIN recipe_yields AS batch ON batch.parent_variant_id = part.id
       WHERE ${IS_MADE}
     )
     SELECT items.id AS item_id, size.id AS item_variant_id, items.name_localized AS item_names,
       size.name_localized AS sizes, COALESCE(size.sku, '') AS sku, items.reorder_threshold,
       SUM(part.needs) AS needs, IIF(${IS_UNKNOWN}, NULL, level.quantity) AS left, ingredient.id AS ingredient_id, level.last_movement_at
     FROM dish CROSS JOIN items ON items.id = dish.id
       CROSS JOIN item_variants AS size ON size.item_id = items.id
       LEFT JOIN part ON part.dish = size.id
       LEFT JOIN item_variants AS used ON used.id = part.id AND used.archived_at IS NULL
       LEFT JOIN items AS ingredient
         ON ingredient.id = used.item_id AND ingredient.archived_at IS NULL AND ingredient.is_inventory_tracked
       LEFT JOIN stock_levels AS level
         ON level.outlet_id = :outlet AND level.item_variant_id = used.id AND ingredient.id IS NOT NULL
     WHERE items.archived_at IS NULL AND size.archived_at IS NULL AND (:item = '' OR items.id = :item) AND ${IS_MADE}
     GROUP BY size.id, part.id`,
    { outlet, item, ...(since && { since }) },
  );
  const withRecipe = new Set(parts.flatMap(({ item_id, needs }) => (needs === null ? [] : item_id)));
  const bySize = new Map<string, StoredPart[]>();
  for (const part of parts) {
    if (!withRecipe.has(part.item_id)) continue;
    const known = bySize.get(part.item_variant_id);
    if (known) known.push(part);
    else bySize.set(part.item_variant_id, [part]);
  }
  return [...bySize.values()].map(levelOf);
}

function levelOf(parts: StoredPart[]): InventoryLevel {
  const [{ item_id, item_variant_id, item_names, sizes, sku, reorder_threshold }] = parts as [StoredPart];
  // Below zero somebody has used what the figure says isn't there: then it says nothing.
  const counted = parts.filter(({ left }) => left !== null && Number(left) >= 0);
  // A whole one that division makes a little less than whole is still one.
  const enoughFor = counted.map(({ left, needs }) => Math.floor(Number(left) / needs! + 1e-9));
  const least = Math.min(...enoughFor, 1e9);
  const scarcest = counted[enoughFor.indexOf(least)]?.ingredient_id;
  return {
    item_id,
    item_variant_id,
    item_name: nameIn(item_names),
    variant_name: sizes ? nameIn(sizes) : undefined,
    sku,
    quantity: quantityText(Math.max(0, least)),
    reorder_threshold,
    never_counted: parts[0]!.needs === null,
    last_movement_at: counted.map(({ last_movement_at }) => last_movement_at).find(Boolean) ?? null,
    held_in_open_bills: null,
    is_derived: true,
    ...(scarcest && { limited_by_item_id: scarcest }),
    ...(counted.length === 0 && { limited_by_unstocked: true }),
  };
}
