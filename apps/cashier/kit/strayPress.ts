/** Nobody means two presses of one place that quickly when something else lies there by then. */
const DOUBLE_PRESS_MS = 400;
/** A finger is never quite still. */
const STILL_PX = 24;

let last = { x: 0, y: 0, at: Number.NEGATIVE_INFINITY };
let changedAt = Number.NEGATIVE_INFINITY;

/** A window has opened over others, or closed. */
export const noteWindowChange = (): void => {
  changedAt = performance.now();
};

type PressedPlace = Partial<Record<'detail' | 'clientX' | 'clientY' | 'pageX' | 'pageY', number>>;

/**
 * Whether a press was meant for what lay there before: the first of two quick ones opens or closes a sheet, and the
 * second must not choose what is on it, nor order what is under it. A key's click, which counts no taps, has no place.
 */
export function isStrayPress({ detail, clientX, clientY, pageX = 0, pageY = 0 }: PressedPlace = {}): boolean {
  if (detail === 0) return false;
  const before = last;
  last = { x: clientX ?? pageX, y: clientY ?? pageY, at: performance.now() };
  return (
    changedAt >= before.at &&
    last.at - before.at < DOUBLE_PRESS_MS &&
    Math.hypot(last.x - before.x, last.y - before.y) < STILL_PX
  );
}
