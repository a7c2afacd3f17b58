/** Goods that are kept by weight and counted in pieces, too. The weight is in whatever unit the caller uses. */
export interface Both {
  weight: number;
  pieces: number;
}

/** What somebody found on a shelf. Either figure may be missing: not everybody who counts chickens weighs them. */
export interface Found {
  weight: number | null;
  pieces: number | null;
  /** Only the number was wrong, and the weight is what the books say. */
  keepsWeight?: boolean | undefined;
}

export interface CountedBoth extends Both {
  /** Nobody has counted or weighed that one. */
  estimated: 'pieces' | 'weight' | null;
}

/**
 * What a count comes to: of several shelves the sum. Where the number is right, the weight is, too; else so many weigh
 * what others do, `one` each. Null where they have to be weighed, since nobody knows what one weighs.
 */
export function countInBoth(found: readonly Found[], booked: Both, one: number): CountedBoth | null {
  const isCounted = found.every(({ pieces }) => pieces !== null);
  const pieces = isCounted ? found.reduce((sum, part) => sum + part.pieces!, 0) : null;
  if (found.some(({ weight }) => weight !== null)) {
    if (!one && found.some((part) => part.weight === null && part.pieces)) return null;
    const weight = found.reduce((sum, part) => sum + (part.weight ?? part.pieces! * one), 0);
    if (pieces !== null) return { weight, pieces, estimated: null };
    const likely = one ? Math.max(1, Math.round(weight / one)) : 0;
    return { weight, pieces: weight > 0 ? likely : 0, estimated: 'pieces' };
  }
  if (!pieces) return { weight: 0, pieces: 0, estimated: null };
  const isAsBooked = found.at(-1)?.keepsWeight || pieces === booked.pieces;
  if (isAsBooked && booked.weight > 0) return { weight: booked.weight, pieces, estimated: null };
  return one > 0 ? { weight: pieces * one, pieces, estimated: 'weight' } : null;
}
