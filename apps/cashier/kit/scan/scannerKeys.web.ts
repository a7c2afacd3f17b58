import { isTextField } from '../keyboard/isTextField';
import { modalsShown } from '../modal/appModalStack';

/** What a scanner needs for a character, by cable or by radio; no hand is as quick for a whole code. */
const USUAL_MS = 50;
/** A till that is busy hears of one key late. */
const LONGEST_GAP_MS = 120;
const SHORTEST = 4;

export interface KeyScan {
  code: string;
  /** It went into a text field on its way. */
  wasTyped: boolean;
}

const listeners: ((scan: KeyScan) => void)[] = [];
let typed = '';
let beganAt = 0;
let lastAt = Number.NEGATIVE_INFINITY;

/** Whether pads have to tell a hand from a scanner. */
export const awaitsScans = () => listeners.length > 0;

/** Hears each code that a scanner types, wherever the focus is, but for the text fields of an open sheet. */
export function listenForScans(listener: (scan: KeyScan) => void): () => void {
  listeners.push(listener);
  return () => {
    listeners.splice(listeners.indexOf(listener), 1);
  };
}

function onKeyDown(event: KeyboardEvent): void {
  if (!awaitsScans() || event.ctrlKey || event.metaKey || event.altKey || event.isComposing) return;
  const { timeStamp } = event;
  const isQuick = timeStamp - lastAt < LONGEST_GAP_MS && timeStamp - beganAt < (typed.length + 1) * USUAL_MS;
  if (event.key.length === 1) {
    if (!isQuick) beganAt = timeStamp;
    typed = isQuick ? typed + event.key : event.key;
    lastAt = timeStamp;
    return;
  }
  if (event.key !== 'Enter') return;
  const code = isQuick ? typed : '';
  typed = '';
  if (code.length < SHORTEST) return;
  const wasTyped = isTextField(event.target);
  if (wasTyped && modalsShown() > 0) return;
  // Else it would press whatever has the focus.
  event.preventDefault();
  event.stopImmediatePropagation();
  listeners.at(-1)!({ code, wasTyped });
}

// Before the pads, which import this file.
window.addEventListener('keydown', onKeyDown, true);
