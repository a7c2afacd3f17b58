import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardTop } from './useKeyboardTop';

/** The greatest share of the window's height for a modal card. */
export const MODAL_FRAME_MAX_HEIGHT_PCT = 0.88;

/** A card centred above the keyboard keeps this free above it, and as much below. */
export const cardHeightAboveKeyboard = (keyboardTop: number, topInset: number, gap = 8) =>
  Math.max(0, Math.floor(keyboardTop - 2 * (topInset + gap)));

export function cardCapPctAboveKeyboard(
  keyboardTop: number | null,
  windowHeight: number,
  topInset: number,
  cap = MODAL_FRAME_MAX_HEIGHT_PCT,
): number | undefined {
  if (keyboardTop === null || windowHeight <= 0) return undefined;
  return Math.min(cap, cardHeightAboveKeyboard(keyboardTop, topInset) / windowHeight);
}

export function maxHeightAboveKeyboard(
  greatest: number,
  keyboardTop: number | null,
  topInset: number,
  floor = 0,
): number {
  if (keyboardTop === null) return greatest;
  return Math.min(greatest, Math.max(floor, cardHeightAboveKeyboard(keyboardTop, topInset)));
}

/** The space below a footer: the keyboard covers the system's bar at the bottom edge. */
export const footerBottomPad = (bottomInset: number, keyboardTop: number | null) =>
  keyboardTop === null ? Math.max(12, bottomInset) : 12;

export function useCardCapAboveKeyboard(cap?: number): number | undefined {
  return cardCapPctAboveKeyboard(
    useKeyboardTop(),
    useWindowDimensions().height,
    useSafeAreaInsets().top,
    cap,
  );
}

export function useMaxHeightAboveKeyboard(greatest: number, floor?: number): number {
  return maxHeightAboveKeyboard(greatest, useKeyboardTop(), useSafeAreaInsets().top, floor);
}
