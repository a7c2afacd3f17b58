/**
 * Hangs a bubble below its button, right edges in line, and moves it sideways where the window's
 * margin demands it.
 */
const COACH_W = 340;
const MARGIN = 12;
const GAP = 10;
const TIP = 14;

interface Size {
  width: number;
  height: number;
}

/** Below its button, whose middle the tip points at, and inside the window. */
export function coachPlace(
  anchor: Size & { x: number; y: number },
  window: Size,
): { top: number; left: number; width: number; tip: number } {
  const width = Math.min(COACH_W, window.width - 2 * MARGIN);
  const farthest = window.width - MARGIN - width;
  const left = Math.max(MARGIN, Math.min(farthest, anchor.x + anchor.width - width));
  // Counted from the bubble's left edge to the tip's own: 760 + 65 - 550 - 7 = 268.
  const middle = anchor.x + anchor.width / 2 - left - TIP / 2;
  return {
    top: anchor.y + anchor.height + GAP,
    left,
    width,
    tip: Math.max(TIP, Math.min(width - 2 * TIP, middle)),
  };
}
