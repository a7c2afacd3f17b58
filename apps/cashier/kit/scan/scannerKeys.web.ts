import { isTextField } from '../keyboard/isTextField';
import { modalsShown } from '../modal/appModalStack';
import { createKeyRun } from './keyRun';

const SHORTEST = 4;

export interface KeyScan {
  code: string;
  /** It went into a text field on its way. */
  wasTyped: boolean;
}

const listeners: ((scan: KeyScan) => void)[] = [];
const run = createKeyRun();

let scanners = 0;

/** Whether pads have to tell a hand from a scanner. */
export const awaitsScans = () => scanners > 0 || listeners.length > 0;

/** Where goods are scanned, a code may come on any page: pads leave it out, also where nobody listens for it. */
export function expectScans(): () => void {
  scanners += 1;
  return () => {
    scanners -= 1;
  };
}

/** Hears each code that a scanner types, wherever the focus is, but for the text fields of an open sheet. */
export function listenForScans(listener: (scan: KeyScan) => void): () => void {
  listeners.push(listener);
  return () => {
    listeners.splice(listeners.indexOf(listener), 1);
  };
}

function onKeyDown(event: KeyboardEvent): void {
  if (listeners.length === 0 || event.ctrlKey || event.metaKey || event.altKey || event.isComposing) return;
  if (event.key.length === 1) run.add(event.key, event.timeStamp);
  if (event.key !== 'Enter') return;
  const code = run.end(event.timeStamp);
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
