import type { Anchor } from '../../shell/tablet/ProfileButton';

export const PROFILE_MENU_W = 316;

const GAP = 8;
const LEAST_HEIGHT = 120;
const BOTTOM = 16;
const BAR = { padding: 15, height: 44 };

/** A button that is just being laid out measures nothing, or a place outside the window. */
const isUsable = ({ x, y, width, height }: Anchor, window: { width: number; height: number }) =>
  [x, y, width, height].every(Number.isFinite) &&
  width > 0 &&
  height > 0 &&
  x >= -1 &&
  y >= -1 &&
  x + width <= window.width + 1 &&
  y + height <= window.height + 1;

/** Below the button, flush with its right edge; without one, where it usually stands. */
export function profileMenuFrame(
  anchor: Anchor | null | undefined,
  window: { width: number; height: number },
  insets: { top: number; right: number },
): { top: number; right: number; maxHeight: number } {
  const at = anchor && isUsable(anchor, window) ? anchor : null;
  const below = at ? at.y + at.height + GAP : insets.top + BAR.padding + BAR.height + GAP;
  const fromRight = at ? window.width - (at.x + at.width) : insets.right + BAR.padding;
  const top = Math.max(0, Math.min(below, window.height - LEAST_HEIGHT - BOTTOM));
  return {
    top,
    right: Math.max(8, Math.min(fromRight, window.width - PROFILE_MENU_W - 8)),
    maxHeight: Math.max(LEAST_HEIGHT, window.height - top - BOTTOM),
  };
}
