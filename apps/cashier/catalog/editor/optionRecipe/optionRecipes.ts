import type { ModifierRecipeRow } from '@meradin/wire/stock/recipes';
import { useEffect } from 'react';
import { createLimiter } from '../../../api/async';
import { fetchModifierRecipe } from '../../../api/stock/recipes';
import { createStore, useStore } from '../../../platform/createStore';

type Rows = readonly ModifierRecipeRow[];

const recipes = createStore<ReadonlyMap<string, Rows>>(new Map());

const inTurn = createLimiter(4);

/** One that can't be read stays as it was. */
export async function readOptionRecipe(optionId: string): Promise<void> {
  const rows = await inTurn(() => fetchModifierRecipe(optionId)).catch(() => undefined);
  if (rows) recipes.set((known) => new Map(known).set(optionId, rows));
}

/** What choosing an option changes of the ingredients; undefined until that is known. */
export function useOptionRecipe(optionId: string): Rows | undefined {
  useEffect(() => void readOptionRecipe(optionId), [optionId]);
  return useStore(recipes, (known) => known.get(optionId));
}
