/** Something that waits for a person, and what leads to it. */
export interface Attention {
  count: number;
  onPress: () => void;
}

export const absenAttention = (count: number, onPress: () => void): Attention | undefined =>
  count > 0 ? { count, onPress } : undefined;

/** One chip for both; it leads to the first. */
export function mergeAttention(first?: Attention, second?: Attention): Attention | undefined {
  if (!second) return first;
  return first && first.count > 0 ? { ...first, count: first.count + second.count } : second;
}
