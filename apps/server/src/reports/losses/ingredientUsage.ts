/*
 * Adds up what recipes used of each ingredient over a span of days, in quantity and in cost. The
 * query starts from the sizes that recipes or modifier recipes name, and sums their stock moves of
 * kind 'sold' at the outlets of the span. The rows are then put into wire form, the costliest
 * first, and the totals are taken from them.
 */
import { addAmounts, MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import type { IngredientUsage, UsedIngredient } from '@meradin/wire/reports/lossReports';
import { quantityText } from '../../bills/lines.ts';
import type { Db } from '../../core/store/store.ts';
import { stockUnitOf } from '../../stock/recipes/ingredients.ts';
import { PLACES, placesOf, type SalesSpan } from '../soldWithin.ts';

interface Used {
  item_variant_id: string;
  names: string;
  sizes: string | null;
  kind: string;
  base_unit_label: string | null;
  weight_unit_label: string | null;
  /**
   * The sign of the moves is turned round: -3 out and +1 back come to 2 used.
   */
  quantity: number;
  micros: number;
  /**
   * Moves without a unit cost. They add to quantity but nothing to micros, so a single one marks
   * the row's value as incomplete.
   */
  uncosted: number;
}

/** What recipes took from the shelf for the sales of these days, less what came back to it. */
export function ingredientUsage(db: Db, span: SalesSpan): IngredientUsage {
  const used = db.select<Used>(
    `WITH ${PLACES}
    SELECT size.id AS item_variant_id, items.name_localized AS names, size.name_localized AS sizes, items.kind,
      items.base_unit_label, items.weight_unit_label, TOTAL(-move.quantity) AS quantity,
      TOTAL(-move.quantity * move.unit_cost_micros) AS micros,
      COUNT(move.id) - COUNT(move.unit_cost_micros) AS uncosted
    FROM (
        SELECT DISTINCT component_item_variant_id AS id FROM recipe_rows
        UNION SELECT component_item_variant_id FROM modifier_recipe_rows
      ) part
      CROSS JOIN places
      CROSS JOIN stock_moves move ON move.outlet_id = places.id AND move.item_variant_id = part.id
        AND move.at >= places.from_at AND move.at < places.to_at AND move.kind = 'sold'
      JOIN item_variants size ON size.id = part.id JOIN items ON items.id = size.item_id
    GROUP BY size.id HAVING TOTAL(-move.quantity) <> 0`,
    { places: placesOf(span) },
  );
  const rows = used
    .map(({ names, sizes, quantity, micros, uncosted, ...goods }): UsedIngredient => {
      // Each value is rounded before the total is taken, so the total matches the rows: two rows
      // worth 0.5 show as 1 and 1, and add up to 2.
      return {
        item_variant_id: goods.item_variant_id,
        item_name: JSON.parse(names),
        ...(sizes && { variant_name: JSON.parse(sizes) }),
        unit: stockUnitOf(goods),
        qty: quantityText(quantity),
        value_minor: Math.round(micros / MICROS_PER_RUPIAH),
        is_uncosted: uncosted > 0,
      };
    })
    .sort((a, b) => b.value_minor - a.value_minor);
  return {
    rows,
    total_value_minor: addAmounts(rows.map(({ value_minor }) => value_minor)),
    uncosted_count: rows.filter(({ is_uncosted }) => is_uncosted).length,
  };
}
