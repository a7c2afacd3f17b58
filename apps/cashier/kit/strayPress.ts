/** Nobody means two presses of one place that quickly when something else lies there by then. */
const DOUBLE_PRESS_MS = 400;
/** A finger is never quite still. */
const STILL_PX = 24;

/** So long a press may be on its way to a button that has gone. Half a second later quick hands order the next dish. */
const GONE_MS = 300;

type Place = Pick<DOMRect, 'left' | 'top' | 'right' | 'bottom'>;

let last = { x: 0, y: 0, at: Number.NEGATIVE_INFINITY };
let changedAt = Number.NEGATIVE_INFINITY;
let gone: { place: Place; at: number } | null = null;
let leftAt = Number.NEGATIVE_INFINITY;

const isIn = ({ left, top, right, bottom }: Place, { x, y }: typeof last) =>
  x >= left && x < right && y >= top && y < bottom;

/** A window has opened over others, or closed. */
export const noteWindowChange = (): void => {
  changedAt = performance.now();
};

/** What is pressed from now on is meant for the new window. */
export function noteWindowOpening(): void {
  noteWindowChange();
  gone = null;
}

/** Somebody closes a window without its buttons, and knows it. */
export const noteLeaving = (): void => {
  leftAt = performance.now();
};

/** A window closes that has its buttons there. Whoever has just left it, or pressed one of them, means what comes next. */
export function noteButtonsGone(place: Place): void {
  const at = performance.now();
  const hasPressed = at - last.at < DOUBLE_PRESS_MS && isIn(place, last);
  if (!hasPressed && at - leftAt >= DOUBLE_PRESS_MS) gone = { place, at };
}

type PressedPlace = Partial<Record<'detail' | 'clientX' | 'clientY' | 'pageX' | 'pageY', number>>;

/**
 * Whether a press was meant for what lay there before: the first of two quick ones opens or closes a sheet, and the
 * second must not choose what is on it, nor order what is under it. Nor must a press that was meant for a button of a
 * window which an answer, or a choice in it, has closed. A key's click, which counts no taps, has no place.
 */
export function isStrayPress({ detail, clientX, clientY, pageX = 0, pageY = 0 }: PressedPlace = {}): boolean {
  if (detail === 0) return false;
  const before = last;
  last = { x: clientX ?? pageX, y: clientY ?? pageY, at: performance.now() };
  if (gone && last.at - gone.at < GONE_MS && isIn(gone.place, last)) return true;
  return (
    changedAt >= before.at &&
    last.at - before.at < DOUBLE_PRESS_MS &&
    Math.hypot(last.x - before.x, last.y - before.y) < STILL_PX
  );
}
