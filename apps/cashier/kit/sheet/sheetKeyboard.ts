import { createContext, useContext } from 'react';
import { Dimensions, Keyboard, type KeyboardTypeOptions } from 'react-native';

/**
 * A field of another kind changes the keyboard's height, which Android may tell late or not at all. What a sheet
 * learned about each kind lifts it at once; of an unknown kind the keyboard is put away and called again.
 */
export type KeyboardKind = 'numeric' | 'text';

export interface KeyboardTracking {
  /** False outside sheets: nothing is ever planned. */
  active: boolean;
  shownKind: KeyboardKind | null;
  heights: Map<KeyboardKind, number>;
  /** Lifts the sheet. */
  applyHeight: (height: number) => void;
  cancelCycle: (() => void) | null;
  /** Until then a height that is reported may belong to the kind before. */
  holdKindUntil: number;
}

export const newTracking = (): KeyboardTracking => ({
  active: false,
  shownKind: null,
  heights: new Map(),
  applyHeight: () => {},
  cancelCycle: null,
  holdKindUntil: 0,
});

export const SheetKeyboardContext = createContext(newTracking());

const NUMERIC: readonly string[] = ['number-pad', 'numeric', 'decimal-pad', 'phone-pad'];

export const keyboardKind = (type?: KeyboardTypeOptions): KeyboardKind =>
  type && NUMERIC.includes(type) ? 'numeric' : 'text';

const TEXT_OVER_NUMERIC_DP = 60;
const FALLBACK_FLOOR_DP = 300;

/** The height to lift by before the keyboard tells its own. */
export function expectedHeight(kind: KeyboardKind, { heights }: KeyboardTracking): number {
  const known = heights.get(kind);
  if (known !== undefined) return known;
  const guess = Math.max(FALLBACK_FLOOR_DP, (heights.get('numeric') ?? 0) + TEXT_OVER_NUMERIC_DP);
  return Math.min(guess, Dimensions.get('window').height / 2);
}

const CYCLE_FALLBACK_MS = 400;
const LATE_HIDE_MS = 1000;

interface Focusable {
  focus: () => void;
}

/** Puts the keyboard away and calls it again for the field, so that its height is told anew. */
function startKeyboardCycle(field: Focusable, next: KeyboardKind, tracking: KeyboardTracking): void {
  tracking.cancelCycle?.();
  const finish = () => {
    clearTimeout(overdue);
    hidden.remove();
    if (tracking.cancelCycle === finish) tracking.cancelCycle = null;
  };
  const hidden = Keyboard.addListener('keyboardDidHide', () => {
    finish();
    field.focus();
  });
  const overdue = setTimeout(() => {
    finish();
    tracking.holdKindUntil = Date.now() + LATE_HIDE_MS;
    field.focus();
    tracking.applyHeight(expectedHeight(next, tracking));
  }, CYCLE_FALLBACK_MS);
  tracking.cancelCycle = finish;
  Keyboard.dismiss();
}

/**
 * Gives the function that a text field calls when it takes the focus. True means that it will be focused once more:
 * this time doesn't count. `noCycle` never puts the keyboard away.
 */
export function useKeyboardCycleOnFocus() {
  const tracking = useContext(SheetKeyboardContext);
  return (field: Focusable | null, type?: KeyboardTypeOptions, noCycle = false): boolean => {
    if (!tracking.active) return false;
    const next = keyboardKind(type);
    const changes = Keyboard.isVisible() && tracking.shownKind !== null && tracking.shownKind !== next;
    tracking.shownKind = next;
    if (!changes) return false;

    if (!tracking.heights.has(next) && !noCycle && field) {
      startKeyboardCycle(field, next, tracking);
      return true;
    }
    tracking.applyHeight(expectedHeight(next, tracking));
    return false;
  };
}
