/*
 * Turns a recipe quantity for one kilogram, bag or line into the quantity for a whole service
 * line. The basis picks a function from a table, which gets the checked measures and returns a
 * factor, and the quantity is multiplied by it. Where a measure is missing the factor falls back
 * to another measure or to one, so the recipe is still drawn.
 */
import { dividedBy, type Fraction, ONE, times, whole } from './fraction.ts';
import { quantityText, readQuantityFromZero } from './quantityText.ts';
import { RecipeCostError } from './recipeCostError.ts';

/** What a service's recipe quantities are for: a kilogram, a bag or the whole line. */
export type RecipeQtyBasis = 'measured_kg' | 'per_bag' | 'per_line';

/** How often a service line draws its recipe. It `fellBack` when what the basis goes by wasn't measured. */
export function recipeLineQty(
  basis: RecipeQtyBasis | '',
  quantity: string,
  measuredGrams: number | null,
  chargedGrams: number | null,
  bags: number | null,
): { qty: string; fellBack: boolean } {
  // An empty basis counts as measured_kg; any other unknown text finds no entry and is refused
  // below.
  const lineFactor = FACTORS.get(basis || 'measured_kg');
  if (!lineFactor) throw new RecipeCostError('recipe_qty_basis_invalid');
  const perLine = readQuantityFromZero(quantity);
  // All three counts are checked whatever the basis, so a bad bag count is refused even for
  // measured_kg.
  const { factor, fellBack } = lineFactor({
    measured: readCount(measuredGrams),
    charged: readCount(chargedGrams),
    bags: readCount(bags),
  });
  return { qty: quantityText(times(perLine, factor)), fellBack };
}

interface LineMeasures {
  measured: number;
  charged: number;
  bags: number;
}

const FACTORS = new Map<string, (line: LineMeasures) => { factor: Fraction; fellBack: boolean }>([
  [
    'measured_kg',
    ({ measured, charged }) => {
      // Null was read as 0, so a missing or zero weight gives way to the charged one. With 0 and
      // 3,000 the factor is 3, and fellBack is true.
      const grams = measured || charged;
      return { factor: grams > 0 ? dividedBy(whole(grams), whole(1_000)) : ONE, fellBack: measured === 0 };
    },
  ],
  [
    'per_bag',
    ({ measured, bags }) => ({
      factor: bags > 0 ? whole(bags) : ONE,
      fellBack: bags === 0 && measured === 0,
    }),
  ],
  ['per_line', () => ({ factor: ONE, fellBack: false })],
]);

/**
 * Null and 0 become the same here, so the factors can't tell an unmeasured line from one measured
 * at zero.
 */
function readCount(count: number | null): number {
  if (count === null) return 0;
  if (!Number.isSafeInteger(count) || count < 0) throw new RecipeCostError('recipe_quantity_invalid');
  return count;
}
