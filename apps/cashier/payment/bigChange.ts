const BIG_CHANGE_MIN_MINOR = 1_000_000;

/** The change that looks like a slip of the finger, such as three zeros too many; else 0. */
export function bigChangeToConfirm(tendered: number, due: number): number {
  const change = tendered - due;
  return change > due && change > BIG_CHANGE_MIN_MINOR ? change : 0;
}
