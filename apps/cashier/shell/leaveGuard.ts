/** Is given the way on, and answers whether it takes care of it: now, later or never. */
export type LeaveGuard = (move: () => void) => boolean;

let guard: LeaveGuard | null = null;

/** For what must not be left by accident, such as unsaved changes. Returns the function that ends it. */
export function registerLeaveGuard(next: LeaveGuard): () => void {
  guard = next;
  return () => {
    if (guard === next) guard = null;
  };
}

export function runLeaveGuard(move: () => void): void {
  if (!guard?.(move)) move();
}
