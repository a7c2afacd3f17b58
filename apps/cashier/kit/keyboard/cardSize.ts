import { Dimensions } from 'react-native';

/** The greatest shares of the window for a modal card. */
export const MODAL_CARD_VIEWPORT_FRACTION = 0.94;
export const MODAL_FRAME_MAX_HEIGHT_PCT = 0.88;
/** On a shorter side every point counts: a card may take all but a narrow margin. */
const SHORT_WINDOW_BELOW = 640;

interface Insets {
  top: number;
  bottom: number;
}

export function centredCardShare(windowSide: number, fraction: number): number {
  const share = Math.round(windowSide * fraction);
  return windowSide < SHORT_WINDOW_BELOW ? Math.max(share, windowSide - 32) : share;
}

/** A centred card stays clear of the system's bars: the larger inset counts on both sides. */
export const barClearMaxHeight = (windowHeight: number, cap: number, insets: Insets) =>
  Math.min(cap, windowHeight - 2 * Math.max(insets.top, insets.bottom));

/** For styles made outside a component: follows the window only when it is called again. */
export const cappedWidth = (wanted: number) => ({
  width: Math.min(wanted, Math.round(Dimensions.get('window').width * MODAL_CARD_VIEWPORT_FRACTION)),
});
