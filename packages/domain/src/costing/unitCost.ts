/*
 * Picks the unit cost of an ingredient and names where it came from. For one outlet the candidates
 * are tried in a fixed order, ending at the catalog. For the business, that choice is made per
 * outlet first, then the outlets with stock are compared and, if they differ, averaged by quantity
 * in exact fractions, with one rounding at the end.
 */
import { readAmount, roundedAmount } from './costAmount.ts';
import { dividedBy, plus, times, ZERO } from './fraction.ts';
import { readQuantity } from './quantityText.ts';

/** Where a unit cost comes from: "wac" is the outlet's weighted average. */
export type CostSource = 'wac' | 'last_purchase' | 'catalog' | 'all_outlets' | 'none';

export interface UnitCost {
  unit_cost_micros: number;
  source: CostSource;
}

interface TenantCostFacts {
  /** Only tracked ingredients have a cost of their own stock. */
  tracked: boolean;
  tenantLastReceiptMicros: number | null;
  catalogMicros: number | null;
}

export interface OutletCostFacts extends TenantCostFacts {
  avgMicros: number | null;
  outletLastReceiptMicros: number | null;
}

export interface TenantCostInput extends TenantCostFacts {
  outlets: readonly { quantity: string; avg_micros: number | null; last_receipt_micros: number | null }[];
}

export function outletUnitCost(facts: OutletCostFacts): UnitCost {
  const { tracked, catalogMicros } = facts;
  // The order is the priority: the first cost above zero wins.
  const ownCosts: [number | null, CostSource][] = [
    [facts.avgMicros, 'wac'],
    [facts.outletLastReceiptMicros, 'last_purchase'],
    [facts.tenantLastReceiptMicros, 'last_purchase'],
  ];
  // Bad figures are refused even where another one decides.
  for (const micros of [...ownCosts.map(([cost]) => cost), catalogMicros]) readAmount(micros ?? 0);

  const own = tracked ? ownCosts.find(([micros]) => micros !== null && micros > 0) : undefined;
  const [micros, source] = own ?? ([catalogMicros, 'catalog'] as const);
  // Null means that no cost is known, while a catalog cost of 0 is kept as a cost.
  return micros === null ? { unit_cost_micros: 0, source: 'none' } : { unit_cost_micros: micros, source };
}

/** One cost for the whole business: that of its outlets where they agree, else weighted by their stock. */
export function tenantUnitCost({ outlets, ...facts }: TenantCostInput): UnitCost {
  // Runs before the filter, so a bad figure throws even for an outlet without stock.
  const costs = outlets.map((outlet) => ({
    quantity: readQuantity(outlet.quantity),
    ...outletUnitCost({
      ...facts,
      avgMicros: outlet.avg_micros,
      outletLastReceiptMicros: outlet.last_receipt_micros,
    }),
  }));
  const stocked = costs.filter((cost) => cost.quantity.num > 0n && cost.source !== 'none');
  const [first] = stocked;
  // Without usable stock the outlets have no say, and the business's last receipt or the catalog
  // decides.
  if (!facts.tracked || !first) {
    return outletUnitCost({ ...facts, avgMicros: null, outletLastReceiptMicros: null });
  }
  const { unit_cost_micros, source } = first;
  // The source has to match too: 400 by "wac" and 400 by "last_purchase" come out as 400 by
  // "all_outlets".
  if (stocked.every((cost) => cost.unit_cost_micros === unit_cost_micros && cost.source === source)) {
    return { unit_cost_micros, source };
  }
  const value = stocked.map((cost) => times(cost.quantity, readAmount(cost.unit_cost_micros)));
  // Above zero, since the filter kept only positive quantities, so the division below has a
  // divisor.
  const quantity = stocked.map((cost) => cost.quantity).reduce(plus, ZERO);
  return {
    unit_cost_micros: roundedAmount(dividedBy(value.reduce(plus, ZERO), quantity)),
    source: 'all_outlets',
  };
}
