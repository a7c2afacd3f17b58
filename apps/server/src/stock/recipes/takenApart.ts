import { type ComponentDraw, explodeLine } from '@meradin/domain/costing/explodeLine';
import { quantityText } from '../../bills/lines.ts';
import type { Db } from '../../core/store/store.ts';
import { findIngredient } from './ingredients.ts';
import { explodable, recipeOf, stockModeOf } from './recipeRows.ts';

/**
 * Rice that is cooked when somebody orders fried rice lies on no shelf: the raw rice does. Whatever is made to order
 * itself is taken apart, down to what is counted.
 */
export function takenApart(db: Db, draws: readonly ComponentDraw[]): ComponentDraw[] {
  const sums = new Map<string, number>();
  for (const { component, quantity } of draws.flatMap((draw) => partsOf(db, draw)))
    sums.set(component, (sums.get(component) ?? 0) + Number(quantity));
  return [...sums].map(([component, quantity]) => ({ component, quantity: quantityText(quantity) }));
}

function partsOf(db: Db, draw: ComponentDraw): ComponentDraw[] {
  const found = findIngredient(db, draw.component);
  const recipe = recipeOf(db, draw.component);
  if (!found || recipe.rows.length === 0 || stockModeOf(found.item) !== 'made_to_order') return [draw];
  const isWeighed = found.item.kind === 'weight';
  const parts = explodeLine(explodable(recipe), [], draw.quantity, recipe.yieldQty, isWeighed);
  return parts.flatMap((part) => partsOf(db, part));
}
