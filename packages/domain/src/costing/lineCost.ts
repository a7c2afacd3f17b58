/*
 * Adds up costs in micros, with tracked and estimated amounts kept in separate sums. Parts of a
 * line and the lines of a bundle both end in lineCost, which sums first and rounds to whole
 * amounts last. Statuses are combined only for bundles, since the parts of a line carry none.
 */
import type { MoneyMinor } from '../money/amounts.ts';
import { microsToMinor, readAmount, roundedAmount, sumOfAmounts } from './costAmount.ts';
import { type CostStatus, combineCogsStatus } from './costStatus.ts';
import { times } from './fraction.ts';
import { readQuantity } from './quantityText.ts';

/** The cost of a sold line: of tracked ingredients, and estimated for the others. */
export interface LineCost {
  tracked_micros: number;
  /**
   * Rounded from the micros total, so adding this field over several lines can differ from
   * rounding their summed micros.
   */
  tracked_minor: MoneyMinor;
  estimated_micros: number;
  estimated_minor: MoneyMinor;
}

export interface LineCostPart {
  quantity: string;
  unit_cost_micros: number;
  tracked: boolean;
}

export interface BundleLineCost {
  tracked_micros: number;
  estimated_micros: number;
  status: CostStatus;
}

/**
 * part_micros keeps the order of `parts`, so a caller can match each cost to its part by index.
 */
export function costLine(parts: readonly LineCostPart[]): LineCost & { part_micros: number[] } {
  // Each part is rounded to whole micros before the sums, so the listed parts add up exactly to
  // the two totals: 334 + 1,500,000 = 1,500,334.
  const costs = parts.map(({ quantity, unit_cost_micros, tracked }) => ({
    tracked,
    micros: roundedAmount(times(readQuantity(quantity), readAmount(unit_cost_micros))),
  }));
  const microsOf = (tracked: boolean) =>
    costs.filter((cost) => cost.tracked === tracked).map((cost) => cost.micros);
  return { part_micros: costs.map((cost) => cost.micros), ...lineCost(microsOf(true), microsOf(false)) };
}

/** A bundle costs what its contents cost; its own figures stand only while it has none. */
export function rollUpBundle(
  bundle: BundleLineCost,
  children: readonly BundleLineCost[],
): LineCost & { status: CostStatus } {
  // Reckoned before the choice, so an error from the bundle's own figures is thrown even when its
  // children replace them.
  const own = sumOfLines([bundle]);
  return children.length > 0 ? sumOfLines(children) : own;
}

function sumOfLines(lines: readonly BundleLineCost[]): LineCost & { status: CostStatus } {
  const cost = lineCost(
    lines.map((line) => line.tracked_micros),
    lines.map((line) => line.estimated_micros),
  );
  return { ...cost, status: combineCogsStatus(lines.map((line) => line.status)) };
}

/**
 * Rounding waits until after the sum, or small costs would vanish: 400,000 and 200,000 micros make
 * 1 together but 0 and 0 apart.
 */
function lineCost(trackedMicros: readonly number[], estimatedMicros: readonly number[]): LineCost {
  const tracked = sumOfAmounts(trackedMicros);
  const estimated = sumOfAmounts(estimatedMicros);
  return {
    tracked_micros: tracked,
    tracked_minor: microsToMinor(tracked),
    estimated_micros: estimated,
    estimated_minor: microsToMinor(estimated),
  };
}
