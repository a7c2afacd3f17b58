export type KitchenLineState = 'held' | 'pending' | 'preparing' | 'ready' | 'served' | 'cancelled';

/** What may become of a line in the kitchen. What waits for its course can only leave that state. */
export const LEGAL: Readonly<Record<KitchenLineState, readonly KitchenLineState[]>> = {
  pending: ['preparing', 'ready', 'cancelled'],
  preparing: ['ready', 'cancelled', 'pending'],
  ready: ['served', 'cancelled', 'preparing'],
  served: ['cancelled', 'ready'],
  held: ['pending', 'served', 'cancelled'],
  cancelled: [],
};

export const isLegal = (from: KitchenLineState, to: KitchenLineState): boolean => LEGAL[from].includes(to);

/** The shortest way from one state to another, both included, or null. It never leads over a cancelled line. */
export function legalPath(from: KitchenLineState, to: KitchenLineState): KitchenLineState[] | null {
  const paths: KitchenLineState[][] = [[from]];
  const seen = new Set([from]);
  for (const path of paths) {
    const last = path.at(-1)!;
    if (last === to) return path;
    for (const next of LEGAL[last]) {
      if (next === 'cancelled' || seen.has(next)) continue;
      seen.add(next);
      paths.push([...path, next]);
    }
  }
  return null;
}
