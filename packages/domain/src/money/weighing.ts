import { isPerGramUnit, type UnitLabel } from './weighedRate.ts';

/** How something is weighed on a pad. */
export interface Weighing {
  /** What the pad opens with. */
  start: number;
  quick: readonly number[];
  decimals: 1 | 3;
}

/** A scale shows kilograms to the gram. */
const LARGE_UNIT: Weighing = { start: 1, quick: [1, 2, 5, 10], decimals: 3 };

/** By its unit, so that what is sold by the kilogram never opens at 1000 kg. */
export function weighingIn(unit: UnitLabel, step?: number): Weighing {
  const weighing = byUnit(unit);
  return step && step > 0 ? { ...weighing, start: step } : weighing;
}

function byUnit(unit: UnitLabel): Weighing {
  if (isPerGramUnit(unit)) return { start: 1_000, quick: [250, 500, 1_000, 2_000], decimals: 1 };
  switch (unit?.trim().toLowerCase()) {
    case 'cm':
      return { start: 100, quick: [50, 100, 200, 500], decimals: 1 };
    case 'kg':
      return { ...LARGE_UNIT, quick: [0.25, 0.5, 1, 2] };
    default:
      return LARGE_UNIT;
  }
}
