/** Nobody means two presses of one place that quickly when what lay there has gone in between. */
const DOUBLE_PRESS_MS = 400;
/** A finger is never quite still. */
const STILL_PX = 24;

let last = { x: 0, y: 0, at: Number.NEGATIVE_INFINITY };
let goneAt = Number.NEGATIVE_INFINITY;

/** A window that lay over others has closed. */
export const noteWindowGone = (): void => {
  goneAt = performance.now();
};

type PressedPlace = Partial<Record<'detail' | 'clientX' | 'clientY' | 'pageX' | 'pageY', number>>;

/**
 * Whether a press was meant for what has just closed: the first of two quick ones ends a sheet, and the second must not
 * order or pay what lay under it. A key's click, which counts no taps, has no place.
 */
export function isStrayPress({ detail, clientX, clientY, pageX = 0, pageY = 0 }: PressedPlace = {}): boolean {
  if (detail === 0) return false;
  const before = last;
  last = { x: clientX ?? pageX, y: clientY ?? pageY, at: performance.now() };
  return (
    goneAt >= before.at &&
    last.at - before.at < DOUBLE_PRESS_MS &&
    Math.hypot(last.x - before.x, last.y - before.y) < STILL_PX
  );
}
