import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { roundAllergy } from '../card/roundAllergy';
import type { BoardRound } from './rounds';
import { dishKey } from './wholeDishes';

export const ARRIVAL_GLOW_MS = 60_000;
const FIRST_LOAD_ARRIVAL_MS = 180_000;

/** A round's dishes with how many there are of each: an order that was only taken apart brings none. */
export function dishes(lines: readonly KitchenTicketRow[]): Map<string, number> {
  const sums = new Map<string, number>();
  for (const row of lines) {
    const dish = dishKey(row);
    sums.set(dish, (sums.get(dish) ?? 0) + (Number(row.quantity) || 0));
  }
  return sums;
}

export const TINY = 1e-9;

/**
 * The rounds that are news. `known` are the lines that this board has shown; null after a start that remembers none,
 * when only the latest rounds count.
 */
export function newRoundKeys(
  known: ReadonlySet<string> | null,
  rounds: readonly BoardRound[],
  serverNow: number,
  before: readonly BoardRound[],
): string[] {
  if (!known) {
    return rounds
      .filter(({ sentAtMs }) => serverNow - sentAtMs < FIRST_LOAD_ARRIVAL_MS)
      .map(({ key }) => key);
  }
  const previous = new Map(before.map((round) => [round.key, round]));
  // On a bill that was opened again it has another key.
  const asItWas = ({ allLines: [line] }: BoardRound) =>
    before.find(({ allLines }) => allLines.some(({ item_id }) => item_id === line!.copy_of));
  const grew = (round: BoardRound) => {
    const old = previous.get(round.key) ?? asItWas(round);
    if (!old) return true;
    const had = dishes(old.allLines);
    return [...dishes(round.allLines)].some(([dish, sum]) => sum > (had.get(dish) ?? 0) + TINY);
  };
  return rounds
    .filter((round) => round.allLines.some(({ item_id }) => !known.has(item_id)) && grew(round))
    .map(({ key }) => key);
}

export type KitchenTone = 'arrival' | 'alarm';

/** Milliseconds of waiting and vibrating in turn. */
export const VIBRATION: Record<KitchenTone, readonly number[]> = {
  arrival: [0, 80, 60, 80],
  alarm: [0, 400, 150, 400],
};

export const toneOf = (rounds: readonly BoardRound[], keys: readonly string[]): KitchenTone | null => {
  const fresh = rounds.filter(({ key }) => keys.includes(key));
  if (fresh.length === 0) return null;
  return fresh.some(({ allLines }) => roundAllergy(allLines).flagged) ? 'alarm' : 'arrival';
};
