import { readQuantityAboveZero } from '@meradin/domain/costing/quantityText';
import {
  CopyRecipe,
  ItemRecipe,
  NewRecipeRow,
  RecipeQuery,
  RecipeRow,
  RecipeYield,
} from '@meradin/wire/stock/recipes';
import { changeItem, items, itemVariants, type VariantRow } from '../../catalog/itemRows.ts';
import { menuRoutes } from '../../catalog/menuRoutes.ts';
import type { BusinessCall } from '../../core/call.ts';
import type { Callers } from '../../core/callers.ts';
import { refuse } from '../../core/refusal.ts';
import type { Db } from '../../core/store/store.ts';
import type { NewRow } from '../../core/store/table.ts';
import { amountOf, findIngredient, reckoned } from './ingredients.ts';
import { itemRecipe } from './itemRecipe.ts';
import {
  isMadeOf,
  plannedRecipes,
  recipeOf,
  recipeRows,
  removeRecipe,
  type StoredRow,
  setYield,
} from './recipeRows.ts';

const who: Callers = { can: 'menu.recipe.edit' };

export const itemRecipeRoutes = menuRoutes('item_recipes', (route) => {
  route.get(
    '/v1/items/:item_id/recipe',
    { who: { everybody: 'Cooks look up how much goes in.' }, query: RecipeQuery, answer: ItemRecipe },
    ({ db, params, query, can }) => {
      const size = sizeOf(db, params.item_id, query.variant_id);
      return itemRecipe(db, db.get(items, params.item_id), size, can('report.sales.view'));
    },
  );

  route.post('/v1/items/:item_id/recipe', { who, body: NewRecipeRow, answer: RecipeRow }, (call) => {
    const { db, body, params, can } = call;
    const parent = sizeOf(db, params.item_id, body.parent_variant_id);
    const { id: parent_variant_id } = parent;
    const { component_item_variant_id } = body;
    const found = findIngredient(db, component_item_variant_id) ?? refuse(404, 'not_found');
    if (isMadeOf(db, component_item_variant_id, ownSize(db, parent_variant_id))) refuse(422, 'recipe_cycle');
    reckoned(() => readQuantityAboveZero(body.quantity));
    const pair = { parent_variant_id, component_item_variant_id };
    const known = db.first(recipeRows, pair);
    const amount = { ...amountOf(found, body.quantity, body.unit), yield_pct: yieldOf(body, known) };
    // In its old place.
    const { id } = known
      ? db.update(recipeRows, known.id, amount)
      : db.insert(recipeRows, { ...pair, ...amount } as NewRow<StoredRow>);
    recipeChanged(call, params.item_id);
    const recipe = itemRecipe(db, db.get(items, params.item_id), parent, can('report.sales.view'));
    return recipe.rows.find((each) => each.id === id)!;
  });

  route.patch('/v1/items/:item_id/recipe', { who, body: RecipeYield }, (call) => {
    const { db, body, params } = call;
    reckoned(() => readQuantityAboveZero(body.recipe_yield_qty));
    setYield(db, sizeOf(db, params.item_id, body.parent_variant_id).id, body.recipe_yield_qty);
    recipeChanged(call, params.item_id);
  });

  route.post('/v1/items/:item_id/recipe/copy', { who, body: CopyRecipe }, (call) => {
    const { db, body, params } = call;
    const source = recipeOf(db, sizeOf(db, params.item_id, body.from_variant_id).id);
    for (const sizeId of body.to_variant_ids) {
      const { id: parent_variant_id } = sizeOf(db, params.item_id, sizeId);
      if (parent_variant_id === body.from_variant_id) continue;
      removeRecipe(db, parent_variant_id);
      for (const { id: _, ...row } of source.rows) {
        if (isMadeOf(db, row.component_item_variant_id, parent_variant_id)) refuse(422, 'recipe_cycle');
        db.insert(recipeRows, { ...row, parent_variant_id });
      }
      setYield(db, parent_variant_id, source.yieldQty);
    }
    recipeChanged(call, params.item_id);
    return { notices: {} };
  });

  route.delete('/v1/recipe-rows/:row_id', { who }, (call) => {
    const { db, params } = call;
    const row = db.find(recipeRows, params.row_id);
    // Somebody else was quicker.
    if (!row) return;
    db.remove(recipeRows, row.id);
    recipeChanged(call, db.get(itemVariants, ownSize(db, row.parent_variant_id)).item_id);
  });
});

/** The size itself, also where a plan for it is meant. */
const ownSize = (db: Db, id: string): string => db.find(plannedRecipes, id)?.item_variant_id ?? id;

/** The one asked for, or a plan for one, which must be the item's own; else its first. */
function sizeOf(db: Db, itemId: string, sizeId: string | undefined): VariantRow {
  const sizes = db.list(itemVariants, { item_id: db.get(items, itemId).id });
  const plan = sizeId ? db.first(plannedRecipes, { id: sizeId, status: 'pending' }) : undefined;
  const planned = sizes.find(({ id }) => id === plan?.item_variant_id);
  if (plan && planned) return { ...planned, id: plan.id };
  const wanted = sizes.find(sizeId ? ({ id }) => id === sizeId : ({ archived_at }) => !archived_at);
  return wanted ?? refuse(404, 'not_found');
}

/** All of it needs no saying. */
function yieldOf({ yield_pct }: NewRecipeRow, known: StoredRow | undefined): string | null {
  if (yield_pct === undefined) return known?.yield_pct ?? null;
  const percent = Number(yield_pct);
  if (!(percent > 0 && percent <= 100)) refuse(422, 'recipe_yield_invalid');
  return percent === 100 ? null : yield_pct;
}

/** How many more can be made has changed with it. */
export function recipeChanged({ db, publish }: BusinessCall, itemId: string): void {
  changeItem(db, itemId);
  publish(null, { kind: 'stock_changed' });
}
