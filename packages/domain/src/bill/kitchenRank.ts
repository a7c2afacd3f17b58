const RANKS: Partial<Record<string, number>> = { preparing: 1, ready: 2, served: 3 };

/** How far the kitchen is with a line. What waits for its course hasn't begun either. */
export const kitchenRank = (state: string): number => RANKS[state] ?? 0;
