import { createStore, useStore } from '../../platform/createStore';

/** Whoever taps one dish after the other has the next tap on its way. */
const CALM_MS = 3_000;
/** What is known already is drawn by then. */
const OPENING_MS = 100;

const isCalm = createStore(true, 'device');
let touchedAt = Number.NEGATIVE_INFINITY;
let openedAt = Number.NEGATIVE_INFINITY;
let timer: ReturnType<typeof setTimeout> | undefined;

function look(): void {
  clearTimeout(timer);
  const now = performance.now();
  const opening = openedAt + OPENING_MS - now;
  const touched = touchedAt + CALM_MS - now;
  isCalm.set(opening > 0 || touched <= 0);
  const wait = opening > 0 ? opening : touched;
  if (wait > 0) timer = setTimeout(look, wait);
}

export function noteTouch(): void {
  touchedAt = performance.now();
  look();
}

/** Somebody has asked for other things to press: all may find its place together with them. */
export function noteOpening(): void {
  openedAt = performance.now();
  look();
}

/** Whether nobody who presses something can miss it when it moves. */
export const useCalm = (): boolean => useStore(isCalm);
