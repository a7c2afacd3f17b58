import { gramsPerUnit } from '@meradin/domain/stock/dualUnit';
import type { ItemChange } from '@meradin/wire/catalog/itemWrites';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { changeStockUnit, type LevelRow, stockLevels } from '../stock/ledger.ts';
import { scaleOrders } from '../stock/purchaseOrders.ts';
import { scaleRecipes } from '../stock/recipes/recipeRows.ts';
import { changeItem, type ItemRow, itemVariants } from './itemRows.ts';

interface Sold {
  kind: string;
  weight_unit_label?: string | null | undefined;
}

const unitOf = ({ kind, weight_unit_label }: Sold): string =>
  kind === 'weight' ? weight_unit_label?.trim() || 'gram' : '';

/**
 * Ten pieces are not ten grams: when an item is sold by weight from now on, or no longer, its stock has to be counted
 * anew and its sizes need other prices. What was kilograms can be worked out.
 */
export function changeSellUnit({ db, now }: BusinessCall, item: ItemRow, change: ItemChange): void {
  const { kind = item.kind, stock_recount = [], variant_prices = [] } = change;
  const { weight_unit_label = item.weight_unit_label } = change;
  const [before, after] = [unitOf(item), unitOf({ kind, weight_unit_label })];
  const smaller = (gramsPerUnit(before) ?? 0) / (gramsPerUnit(after) ?? 0) || null;
  if (before === after || smaller === 1) return;
  const sizes = db.list(itemVariants, { item_id: item.id }).map(({ id }) => id);
  const counted = db.list(stockLevels, { item_variant_id: sizes });
  const countOf = ({ outlet_id, item_variant_id, quantity }: LevelRow) =>
    stock_recount.find((count) => outlet_id === count.outlet_id && item_variant_id === count.item_variant_id)
      ?.quantity ??
    (smaller && Number(quantity) * smaller);
  const needs = counted
    .filter((level) => countOf(level) === null)
    .map(({ outlet_id, item_variant_id }) => ({ outlet_id, item_variant_id }));
  if (needs.length > 0) refuse(422, 'kind_change_stock_count_required', { needs });

  for (const level of counted) {
    changeStockUnit(db, level, { counted: Number(countOf(level)), smaller, at: now });
  }
  if (smaller) {
    scaleRecipes(db, sizes, smaller);
    scaleOrders(db, sizes, smaller);
    const { reorder_threshold: least } = item;
    if (least) changeItem(db, item.id, { reorder_threshold: least * smaller });
  }
  for (const { item_variant_id, ...prices } of variant_prices) {
    // What a piece has cost says nothing of a kilogram.
    const unknown = { unit_cost_minor: null, unit_cost_micros: null };
    if (sizes.includes(item_variant_id)) db.update(itemVariants, item_variant_id, { ...unknown, ...prices });
  }
}
