import { isTextField } from '../keyboard/isTextField';
import { modalsShown } from '../modal/appModalStack';
import { createKeyRun } from './keyRun';
import { hearScan, isListenedTo, SHORTEST_SCAN } from './scanListeners';

/** Many scanners send Enter twice. */
const SECOND_ENTER_MS = 120;

const run = createKeyRun();
/** When the last key was a code's Enter. */
let endedAt = Number.NEGATIVE_INFINITY;

/** A scanner is heard wherever the focus is, but for the text fields of an open sheet. */
function onKeyDown(event: KeyboardEvent): void {
  const isSecond = event.key === 'Enter' && event.timeStamp - endedAt < SECOND_ENTER_MS;
  endedAt = Number.NEGATIVE_INFINITY;
  if (isSecond) {
    // It would confirm what the first one has opened.
    take(event);
    return;
  }
  if (event.ctrlKey || event.metaKey || event.altKey || event.isComposing) return;
  if (event.key.length === 1) run.add(event.key, event.timeStamp);
  if (event.key !== 'Enter') return;
  const code = run.end(event.timeStamp);
  if (code.length < SHORTEST_SCAN) return;
  endedAt = event.timeStamp;
  // A pad may hear it by itself.
  if (!isListenedTo()) return;
  const wasTyped = isTextField(event.target);
  if (wasTyped && modalsShown() > 0) return;
  // Else it would press whatever has the focus.
  take(event);
  hearScan({ code, wasTyped });
}

/** A code that no page and no pad has heard would press whatever has the focus. */
function onUnheard(event: KeyboardEvent): void {
  if (event.timeStamp === endedAt && !isTextField(event.target)) take(event);
}

function take(event: KeyboardEvent): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}

// Before the pads, which import this file.
window.addEventListener('keydown', onKeyDown, true);
document.addEventListener('keydown', onUnheard, true);
