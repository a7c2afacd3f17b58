import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardTop } from './useKeyboardTop';

const GAP = 8;

/** A card centred above the keyboard keeps the top inset and a gap free above it, and as much below. */
export function maxHeightAboveKeyboard(
  greatest: number,
  keyboardTop: number | null,
  topInset: number,
  floor = 0,
): number {
  if (keyboardTop === null) return greatest;
  return Math.min(greatest, Math.max(floor, Math.floor(keyboardTop - 2 * (topInset + GAP))));
}

/** For a card that sets its own height; a `ModalSheet` fits by itself. */
export const useMaxHeightAboveKeyboard = (greatest: number, floor?: number) =>
  maxHeightAboveKeyboard(greatest, useKeyboardTop(), useSafeAreaInsets().top, floor);

/** The space below a footer: the keyboard covers the system's bar at the bottom edge. */
export const footerBottomPad = (bottomInset: number, keyboardTop: number | null) =>
  keyboardTop === null ? Math.max(12, bottomInset) : 12;
