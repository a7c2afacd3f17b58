/** For so long a notice offers to take back what was just done. */
export const UNDO_MS = 6_000;
