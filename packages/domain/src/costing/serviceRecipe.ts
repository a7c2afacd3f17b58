import type { MoneyMinor } from '../money/amounts.ts';
import { type RecipeQtyBasis, recipeLineQty } from './recipeLineQty.ts';
import { stockQuantity } from './units.ts';

/** What the amounts in the recipe of a service may be for. */
export const RECIPE_QTY_BASES = ['measured_kg', 'per_line', 'per_bag'] as const;

interface Item {
  kind: string;
  revenue_class?: string | undefined;
  weight_unit_label?: string | undefined;
  recipe_qty_basis?: string | undefined;
}

/** A wash is weighed like rice, and still a service. */
export const isService = ({ kind, revenue_class }: Pick<Item, 'kind' | 'revenue_class'>): boolean =>
  kind === 'service' || (kind === 'weight' && revenue_class === 'service');

export const recipeQtyBasisOf = ({ recipe_qty_basis }: Pick<Item, 'recipe_qty_basis'>): RecipeQtyBasis =>
  RECIPE_QTY_BASES.find((basis) => basis === recipe_qty_basis) ?? 'measured_kg';

/** In a service business goods are bought, but for those that had a recipe before. */
export const jasaRecipeOffered = (about: { jasa: boolean; kind: string; hasRecipe: boolean }): boolean =>
  about.jasa && (about.kind === 'service' || (about.kind === 'good' && about.hasRecipe));

/** Of work that costs by the kilogram. */
export interface WeighedLoad {
  grams: number;
  bags: number | null;
}

/** How often a sold quantity takes its recipe. A service that is weighed is one load of so many kilograms. */
export function soldRecipeQty(item: Item, quantity: string, load?: WeighedLoad): string {
  if (load) return recipeLineQty(recipeQtyBasisOf(item), '1', load.grams, null, load.bags).qty;
  const isLoad = item.kind === 'weight' && isService(item);
  const grams = isLoad && stockQuantity(quantity, item.weight_unit_label || 'gram', 'gram', []);
  if (!grams) return quantity;
  return recipeLineQty(recipeQtyBasisOf(item), '1', Math.ceil(Number(grams)), null, null).qty;
}

/** What a usual load of 4.2 kg or 3 bags comes to. */
export function basisExampleMinor(basis: RecipeQtyBasis, amount: MoneyMinor | null): MoneyMinor | null {
  if (amount === null || !Number.isSafeInteger(amount) || amount < 0) return null;
  if (basis === 'per_bag') return amount * 3;
  return basis === 'measured_kg' ? Math.floor((amount * 42 + 5) / 10) : null;
}
