import { dividedBy, type Fraction, ONE, parseDecimal, plus, times, whole, ZERO } from './fraction.ts';
import { quantityText, readQuantity, readQuantityFromZero } from './quantityText.ts';
import { RecipeCostError } from './recipeCostError.ts';

export interface RecipeRow {
  component: string;
  quantity: string;
  /** Percent of the raw ingredient that is usable, "" for all of it. */
  yield_pct: string;
}

export interface RecipeModifier {
  component: string;
  /** "delta" adds its quantity, or takes it off below 0; "remove" leaves the component out. */
  mode: 'delta' | 'remove';
  quantity: string;
  count: number;
}

export interface ComponentDraw {
  component: string;
  quantity: string;
}

/**
 * The stock that a sold or produced quantity draws. `recipeYield` is how many units one batch makes; a
 * weighed line takes its modifiers once (`modifiersPerLine`), not for every kilogram.
 */
export function explodeLine(
  rows: readonly RecipeRow[],
  modifiers: readonly RecipeModifier[],
  soldQuantity: string,
  recipeYield: string,
  modifiersPerLine: boolean,
): ComponentDraw[] {
  const sold = readQuantityFromZero(soldQuantity);
  const batchSize = readQuantity(recipeYield);
  if (batchSize.num <= 0n) throw new RecipeCostError('recipe_yield_invalid');
  const batches = dividedBy(sold, batchSize);
  const draws = new Map<string, Fraction>();
  const add = (component: string, quantity: Fraction) =>
    draws.set(component, plus(draws.get(component) ?? ZERO, quantity));

  for (const { component, quantity, yield_pct } of rows) {
    const perBatch = dividedBy(readQuantityFromZero(quantity), usableShare(yield_pct));
    add(component, times(perBatch, batches));
  }

  const removed = new Set<string>();
  for (const { component, mode, quantity, count } of modifiers) {
    if (!Number.isSafeInteger(count) || count < 1) throw new RecipeCostError('recipe_modifier_invalid');
    if (mode === 'remove') {
      removed.add(component);
    } else if (mode === 'delta') {
      const each = times(readQuantity(quantity), whole(count));
      add(component, modifiersPerLine ? each : times(each, sold));
    } else {
      throw new RecipeCostError('recipe_modifier_invalid');
    }
  }

  return [...draws]
    .filter(([component, quantity]) => quantity.num > 0n && !removed.has(component))
    .map(([component, quantity]) => ({ component, quantity: quantityText(quantity) }))
    .filter((draw) => draw.quantity !== '0')
    .sort((a, b) => compareCodePoints(a.component, b.component));
}

function usableShare(yieldPct: string): Fraction {
  if (yieldPct === '') return ONE;
  const percent = parseDecimal(yieldPct);
  if (!percent || percent.num <= 0n || percent.num > 100n * percent.den) {
    throw new RecipeCostError('recipe_yield_invalid');
  }
  return dividedBy(percent, whole(100));
}

/** Plain text order puts some characters elsewhere than the order of databases does. */
function compareCodePoints(a: string, b: string): number {
  const [left, right] = [[...a], [...b]];
  const at = left.findIndex((character, index) => character !== right[index]);
  if (at < 0) return left.length - right.length;
  return left[at]!.codePointAt(0)! - (right[at]?.codePointAt(0) ?? -1);
}
