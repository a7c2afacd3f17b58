import { roundQuantity } from '../stock/stockSnapshot.ts';
import { explodeLine, type RecipeRow } from './explodeLine.ts';
import { RecipeCostError } from './recipeCostError.ts';

export interface ProductionDraw {
  component: string;
  need: number;
  /** What the outlet has then; null where nobody counts it. */
  left: number | null;
}

/** What making so many takes off the shelf; null while that can't be said. */
export function productionDraws(
  recipe: { rows: readonly RecipeRow[]; yieldQty: string; isWeighed: boolean },
  quantity: string,
  onHand: (component: string) => number | undefined,
): ProductionDraw[] | null {
  if (recipe.rows.length === 0 || !(Number(quantity) > 0)) return null;
  try {
    return explodeLine(recipe.rows, [], quantity, recipe.yieldQty, recipe.isWeighed).map((draw) => {
      const need = Number(draw.quantity);
      const there = onHand(draw.component);
      return {
        component: draw.component,
        need,
        left: there === undefined ? null : roundQuantity(there - need),
      };
    });
  } catch (error) {
    if (error instanceof RecipeCostError) return null;
    throw error;
  }
}
