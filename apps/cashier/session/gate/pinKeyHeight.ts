/** An upright phone on which all that stands above the keys has to move together. */
export const isLowGate = (windowHeight: number): boolean => windowHeight < 600;

/** On a phone, so that the keys leave room for the face above them. */
export const pinKeyHeight = (windowHeight: number): number =>
  isLowGate(windowHeight) ? 46 : windowHeight < 700 ? 52 : 64;

const ABOVE_SIDEWAYS_KEYS = 156;

/** On a phone on its side, where only the heading stands above them. */
export const sidewaysPinKeyHeight = (windowHeight: number): number =>
  Math.min(64, Math.max(44, Math.floor((windowHeight - ABOVE_SIDEWAYS_KEYS) / 4)));
