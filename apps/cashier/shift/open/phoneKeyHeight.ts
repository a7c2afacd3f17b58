const LARGEST = 64;
const PREFERRED = 52;
const SMALLEST = 40;
const ROWS = 4;
/** So much of what stands above the pad stays in view when it has to scroll. */
export const SCROLL_SLIVER = 40;

interface Room {
  height: number;
  /** Taken by everything but the pad and what stands above it. */
  rest: number;
}

/** Keys take what the content leaves, and squeeze it before they become hard to hit. */
export function openShiftKeyHeight({ height, rest, content }: Room & { content: number }): number {
  if (height <= 0) return LARGEST;
  const room = height - rest;
  const fit = Math.floor((room - content) / ROWS);
  const squeeze = Math.floor((room - SCROLL_SLIVER) / ROWS);
  return Math.min(LARGEST, Math.max(fit, Math.min(PREFERRED, squeeze), SMALLEST));
}

/** Not even the smallest keys fit: the whole step has to scroll. */
export const openShiftOverflows = ({ height, rest }: Room): boolean =>
  height > 0 && rest + ROWS * SMALLEST + SCROLL_SLIVER > height;
