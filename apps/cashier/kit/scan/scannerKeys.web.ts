import { isTextField } from '../keyboard/isTextField';
import { modalsShown } from '../modal/appModalStack';
import { createKeyRun } from './keyRun';
import { hearScan, isListenedTo, SHORTEST_SCAN } from './scanListeners';

const run = createKeyRun();

/** A scanner is heard wherever the focus is, but for the text fields of an open sheet. */
function onKeyDown(event: KeyboardEvent): void {
  if (!isListenedTo() || event.ctrlKey || event.metaKey || event.altKey || event.isComposing) return;
  if (event.key.length === 1) run.add(event.key, event.timeStamp);
  if (event.key !== 'Enter') return;
  const code = run.end(event.timeStamp);
  if (code.length < SHORTEST_SCAN) return;
  const wasTyped = isTextField(event.target);
  if (wasTyped && modalsShown() > 0) return;
  // Else it would press whatever has the focus.
  event.preventDefault();
  event.stopImmediatePropagation();
  hearScan({ code, wasTyped });
}

// Before the pads, which import this file.
window.addEventListener('keydown', onKeyDown, true);
