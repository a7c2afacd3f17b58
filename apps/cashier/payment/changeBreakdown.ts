/** What lies in a drawer, largest first. */
const CHANGE_DENOMINATIONS = [100_000, 50_000, 20_000, 10_000, 5_000, 2_000, 1_000, 500, 200, 100];

export interface ChangeBreakdown {
  notes: { denom: number; count: number }[];
  /** What no coin covers. */
  remainder: number;
}

/**
 * Takes as many of each denomination as fit, from the largest down. For 87,350 that is one each of
 * 50,000, 20,000, 10,000, 5,000, 2,000, 200 and 100, with a remainder of 50.
 */
export function computeChangeBreakdown(change: number): ChangeBreakdown {
  // Fractions are dropped; negative or non-finite change gives no notes and remainder 0.
  let remainder = Number.isFinite(change) ? Math.max(0, Math.floor(change)) : 0;
  const notes: ChangeBreakdown['notes'] = [];
  for (const denom of CHANGE_DENOMINATIONS) {
    const count = Math.floor(remainder / denom);
    if (count === 0) continue;
    notes.push({ denom, count });
    remainder -= count * denom;
  }
  return { notes, remainder };
}
