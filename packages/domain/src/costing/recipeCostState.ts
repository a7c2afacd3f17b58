import type { MoneyMinor } from '../money/amounts.ts';

/** What is known of the cost of a recipe. A partial total is the least that it can be. */
export type RecipeCostState =
  | { kind: 'empty' }
  | { kind: 'none'; uncosted: number }
  | { kind: 'partial'; totalMinor: MoneyMinor; uncosted: number }
  | { kind: 'full'; totalMinor: MoneyMinor };

/** `total` is that of one portion, as the server reckons it; the rows are those of a whole batch. */
export function recipeCostState(
  rows: readonly { line_cost_minor?: MoneyMinor | null }[],
  total?: MoneyMinor,
): RecipeCostState {
  const costs = rows.flatMap(({ line_cost_minor }) => line_cost_minor ?? []);
  const uncosted = rows.length - costs.length;
  if (rows.length === 0) return { kind: 'empty' };
  if (costs.length === 0) return { kind: 'none', uncosted };
  const totalMinor = total ?? costs.reduce((sum, cost) => sum + cost, 0);
  return uncosted > 0 ? { kind: 'partial', totalMinor, uncosted } : { kind: 'full', totalMinor };
}

export const recipeTotal = (state: RecipeCostState): MoneyMinor | null =>
  'totalMinor' in state ? state.totalMinor : null;
