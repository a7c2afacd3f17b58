import type { PlannedRecipe, PlanRecipe } from '@meradin/wire/stock/plannedRecipes';
import type {
  CopyRecipe,
  ItemRecipe,
  ModifierRecipe,
  NewModifierRecipeRow,
  NewProductionRun,
  NewRecipeRow,
  ProductionRun,
  ProductionRunList,
  RecipeComponentList,
  RecipeRow,
  RecipeYield,
} from '@meradin/wire/stock/recipes';
import { apiFetch, apiSend } from '../http/client';

const recipeOf = (itemId: string) => `/v1/items/${encodeURIComponent(itemId)}/recipe`;

/** Of the item's first size when none is named. */
export const fetchItemRecipe = (itemId: string, sizeId?: string) =>
  apiFetch<ItemRecipe>(recipeOf(itemId) + (sizeId ? `?variant_id=${encodeURIComponent(sizeId)}` : ''));

/** Also for a new amount of an ingredient that is in it already. */
export const addRecipeRow = (itemId: string, row: NewRecipeRow) =>
  apiSend<RecipeRow>('POST', recipeOf(itemId), row);
export const deleteRecipeRow = (rowId: string) =>
  apiSend<void>('DELETE', `/v1/recipe-rows/${encodeURIComponent(rowId)}`);
export const patchRecipeYield = (itemId: string, yields: RecipeYield) =>
  apiSend<void>('PATCH', recipeOf(itemId), yields);
export const copyItemRecipe = (itemId: string, copy: CopyRecipe) =>
  apiSend<void>('POST', `${recipeOf(itemId)}/copy`, copy);

/** What goes in from some day on: a copy of today's recipe, to be changed by its own id. */
export const planItemRecipe = (itemId: string, plan: PlanRecipe) =>
  apiSend<PlannedRecipe>('POST', `${recipeOf(itemId)}/plan`, plan);
export const cancelPlannedRecipe = (planId: string) =>
  apiSend<void>('DELETE', `/v1/planned-recipes/${encodeURIComponent(planId)}`);

export function searchRecipeComponents(query: string, signal?: AbortSignal): Promise<RecipeComponentList> {
  const text = query.trim();
  return apiFetch(`/v1/recipe-components${text && `?q=${encodeURIComponent(text)}`}`, { signal });
}

const optionRecipe = (optionId: string) => `/v1/modifiers/${encodeURIComponent(optionId)}/recipe`;

/** What choosing an option changes of the ingredients. */
export const fetchModifierRecipe = async (optionId: string) =>
  (await apiFetch<ModifierRecipe>(optionRecipe(optionId))).rows;
export const addModifierRecipeRow = (optionId: string, row: NewModifierRecipeRow) =>
  apiSend<void>('POST', optionRecipe(optionId), row);
export const deleteModifierRecipeRow = (optionId: string, rowId: string) =>
  apiSend<void>('DELETE', `${optionRecipe(optionId)}/${encodeURIComponent(rowId)}`);

/** What the business makes for itself: by a recipe, or still without one. */
export async function fetchProductionPicker(query: string, signal?: AbortSignal) {
  const text = query.trim();
  const ask = (hasRecipe: 0 | 1) =>
    apiFetch<RecipeComponentList>(
      `/v1/recipe-components?sellable=0&has_recipe=${hasRecipe}${text && `&q=${encodeURIComponent(text)}`}`,
      { signal },
    );
  const [preps, plain] = await Promise.all([ask(1), ask(0)]);
  return { preps: preps.components, plain: plain.components };
}

export const fetchProductionRuns = async (outletId: string) =>
  (await apiFetch<ProductionRunList>(`/v1/production-runs?outlet_id=${encodeURIComponent(outletId)}`)).runs;
/** Sent again, it is still the same. */
export const undoProduction = ({ id }: Pick<ProductionRun, 'id'>, approval?: string) =>
  apiSend<void>('POST', `/v1/production-runs/${id}/undo`, { client_event_id: id }, { approval });
/** `approval` is the token of a manager's PIN. */
export const recordProduction = (run: NewProductionRun, approval?: string) =>
  apiSend<ProductionRun>('POST', '/v1/production-runs', run, { approval });
