import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { ItemRecipe } from '@meradin/wire/stock/recipes';
import { useEffect } from 'react';
import { createLimiter } from '../../../api/async';
import { fetchItemRecipe } from '../../../api/stock/recipes';
import { createStore, useStore } from '../../../platform/createStore';
import { isIngredient } from '../../isIngredient';
import { editorVertical } from '../editorStore';

/** The recipe of one size. One that can't be read anew stays as it was. */
export interface SizeRecipe {
  recipe?: ItemRecipe;
  isFailed: boolean;
}

const recipes = createStore<ReadonlyMap<string, SizeRecipe>>(new Map());

const inTurn = createLimiter(4);
const asked = new Map<string, object>();

export async function readRecipe(itemId: string, sizeId: string): Promise<void> {
  const mine = {};
  asked.set(sizeId, mine);
  const answer = await inTurn(() => fetchItemRecipe(itemId, sizeId)).catch(() => undefined);
  if (asked.get(sizeId) !== mine) return;
  recipes.set((known) => {
    const recipe = answer ?? known.get(sizeId)?.recipe;
    return new Map(known).set(sizeId, { recipe, isFailed: answer === undefined });
  });
}

/** Of all sizes of an item, read again whenever something of the item has changed. */
export function useSizeRecipes({
  id,
  updated_at,
  variants = [],
}: CatalogItem): ReadonlyMap<string, SizeRecipe> {
  const sizes = variants.map((size) => size.id).join(' ');
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of the item may be one of its recipe.
  useEffect(() => {
    for (const sizeId of sizes.split(' ').filter(Boolean)) void readRecipe(id, sizeId);
  }, [id, sizes, updated_at]);
  return useStore(recipes);
}

/** Whether goods of a service business have one, which they keep: nobody else needs to ask. */
export function useHasRecipe(item: CatalogItem | undefined): boolean {
  const isAsked = item?.kind === 'good' && editorVertical() === 'service' && !isIngredient(item);
  const sizes = isAsked ? (item.variants ?? []).map(({ id }) => id).join(' ') : '';
  const itemId = item?.id ?? '';
  useEffect(() => {
    for (const sizeId of sizes.split(' ').filter(Boolean)) void readRecipe(itemId, sizeId);
  }, [itemId, sizes]);
  return useStore(recipes, (known) => sizes.split(' ').some((id) => !!known.get(id)?.recipe?.rows.length));
}

/** The recipe of a single size, for screens outside of its item's editor. */
export function useSizeRecipe(itemId: string, sizeId: string): SizeRecipe | undefined {
  useEffect(() => void readRecipe(itemId, sizeId), [itemId, sizeId]);
  return useStore(recipes, (known) => known.get(sizeId));
}
