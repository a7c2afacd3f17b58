import type { RentalPriceWindow } from '../types.ts';
import { isRegular, sameHours, samePrice } from './priceWindow.ts';
import { clockRangeLength, MINUTES_PER_DAY } from './rentalClock.ts';

export interface RentalWindowGroup {
  window: RentalPriceWindow;
  /** Positions of the windows it stands for. */
  members: number[];
}

export interface RentalGroupOptions {
  mayJoin?: (a: RentalPriceWindow, b: RentalPriceWindow) => boolean;
  /** Also join the same hours of different weekdays. */
  days?: boolean;
}

/** The one window that prices exactly what two windows price, or null when they don't meet or cost the same. */
export function rentalJoinWindows(
  a: RentalPriceWindow,
  b: RentalPriceWindow,
  { days = false }: { days?: boolean } = {},
): RentalPriceWindow | null {
  if (!samePrice(a, b) || isWholeDay(a) || isWholeDay(b)) return null;
  if (a.days === b.days) return joinHours(a, b) ?? joinHours(b, a);
  const disjoint = (a.days & b.days) === 0;
  return days && isRegular(a) && sameHours(a, b) && disjoint ? { ...a, days: a.days | b.days } : null;
}

/** Joins windows until no two are left that join. */
export function rentalGroupWindows(
  windows: readonly RentalPriceWindow[],
  options: RentalGroupOptions = {},
): RentalWindowGroup[] {
  let groups: RentalWindowGroup[] = windows.map((window, index) => ({ window, members: [index] }));
  // A join can make earlier pairs fit, so the search starts over after each.
  for (let joined = joinFirstPair(groups, options); joined; joined = joinFirstPair(groups, options)) {
    groups = joined;
  }
  return groups;
}

function joinFirstPair(
  groups: readonly RentalWindowGroup[],
  { mayJoin, days }: RentalGroupOptions,
): RentalWindowGroup[] | null {
  for (const [index, group] of groups.entries()) {
    for (const other of groups.slice(index + 1)) {
      if (mayJoin && !mayJoin(group.window, other.window)) continue;
      const window = rentalJoinWindows(group.window, other.window, { days });
      if (!window) continue;
      const members = [...group.members, ...other.members].sort((a, b) => a - b);
      return groups
        .filter((each) => each !== other)
        .map((each) => (each === group ? { window, members } : each));
    }
  }
  return null;
}

function joinHours(first: RentalPriceWindow, next: RentalPriceWindow): RentalPriceWindow | null {
  if (first.end_min % MINUTES_PER_DAY !== next.start_min) return null;
  // The second may run round the clock into the first: then they leave nothing of the day out.
  if (lengthOf(first) + lengthOf(next) >= MINUTES_PER_DAY) return { ...first, start_min: 0, end_min: 0 };
  return { ...first, end_min: next.end_min };
}

function isWholeDay(window: RentalPriceWindow): boolean {
  return lengthOf(window) === MINUTES_PER_DAY;
}

function lengthOf({ start_min, end_min }: RentalPriceWindow): number {
  return clockRangeLength(start_min, end_min);
}
