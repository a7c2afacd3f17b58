/*
 * Adds up the dishes of the given rounds into one row per name and unit, and finds the rounds that
 * contain such a dish. Both sides build the same key, so the key of a row can be handed to
 * roundsWith.
 */
import type { BoardRound } from './rounds';

export const HIGHLIGHT_MS = 8000;

export interface AllDayRow {
  /** Portions and grams of one dish are counted apart. */
  key: string;
  name: string;
  quantity: number;
  unit?: string;
  tickets: number;
  allergy: boolean;
}

const keyOf = (line: { name: string; weight_unit_label?: string }) =>
  `${line.name}|${line.weight_unit_label ?? ''}`;

/** Everything that is still to be made, dish by dish, the most first. */
export function allDayCounts(rounds: readonly BoardRound[]): AllDayRow[] {
  const dishes = new Map<string, AllDayRow & { milli: number; rounds: Set<string> }>();
  for (const round of rounds) {
    for (const line of round.lines) {
      const key = keyOf(line);
      const dish = dishes.get(key) ?? {
        key,
        name: line.name,
        unit: line.weight_unit_label,
        quantity: 0,
        milli: 0,
        tickets: 0,
        allergy: false,
        rounds: new Set<string>(),
      };
      // Whole thousandths keep rounding errors out of the sum: three times "0.250" is 750, shown
      // as 0.75. Text that is no number adds 0.
      dish.milli += Math.round(Number(line.quantity) * 1000) || 0;
      // A set, so two lines of one round count as one ticket.
      dish.rounds.add(round.key);
      dish.allergy ||= line.allergy;
      dishes.set(key, dish);
    }
  }
  // Sorted by number whatever the unit: 500 grams stand before 3 portions.
  return [...dishes.values()]
    .sort((a, b) => b.milli - a.milli || (a.name < b.name ? -1 : 1))
    .map(({ milli, rounds: of, ...dish }) => ({ ...dish, quantity: milli / 1000, tickets: of.size }));
}

export const roundsWith = (rounds: readonly BoardRound[], dishKey: string): Set<string> =>
  new Set(rounds.filter(({ lines }) => lines.some((line) => keyOf(line) === dishKey)).map(({ key }) => key));
