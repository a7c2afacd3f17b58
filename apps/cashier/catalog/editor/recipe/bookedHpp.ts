import { type RecipeCostState, recipeCostState, recipeTotal } from '@meradin/domain/costing/recipeCostState';
import type { MoneyMinor } from '@meradin/domain/money/amounts';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import type { SizeRecipe } from './recipeStore';

/** What one of a size costs, and who says so. */
export interface BookedCost {
  minor: MoneyMinor | null;
  /** Of what is made to order; some of its ingredients may have no price yet. */
  recipe?: RecipeCostState;
  /** Its recipe isn't at hand. */
  isUnknown?: true;
}

/**
 * The recipe of what is made to order counts, even where it knows only part of the cost; else what was typed for the
 * size, or for the item.
 */
export function bookedHpp(
  { unit_cost_minor }: Pick<ItemVariant, 'unit_cost_minor'>,
  item: Pick<CatalogItem, 'unit_cost_minor'>,
  known: SizeRecipe | undefined,
): BookedCost {
  if (!known?.recipe) return { minor: null, isUnknown: true };
  const { rows, stock_mode, total_cost_minor } = known.recipe;
  if (stock_mode === 'from_stock' || rows.length === 0)
    return { minor: unit_cost_minor || item.unit_cost_minor || null };
  const recipe = recipeCostState(rows, total_cost_minor);
  return { minor: recipeTotal(recipe), recipe };
}
