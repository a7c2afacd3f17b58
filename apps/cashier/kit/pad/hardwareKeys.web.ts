import { flushSync } from 'react-dom';
import { isTextField } from '../keyboard/isTextField';
import { appModalKeyboardIsMine } from '../modal/appModalStack';
import { createKeyRun } from '../scan/keyRun';
import { awaitsScans, SHORTEST_SCAN } from '../scan/scanListeners';
// Hears the keys before the pads do.
import '../scan/scannerKeys';
import { createKeyBurstFilter } from './keyBurstFilter';
import type { HardwareKey, ListeningPad } from './listeningPad';
import { isDigit } from './padKeys';
import { parsePastedAmount } from './pastedAmount';

const KEY_NAMES: Record<string, HardwareKey> = {
  Backspace: 'back',
  Delete: 'clear',
  Enter: 'enter',
  '-': 'sign',
  '+': '+',
  ',': ',',
  '.': '.',
};

/** Slow scanners take so long for each key, which no hand keeps up. */
const SCANNER_GAP_MS = 50;
/** Where no scan is awaited, less is an amount. */
const SHORTEST_BARCODE = 8;

/** A letter changes no figure, but tells a scanner from a hand. */
type PushedKey = HardwareKey | '';

interface OpenPad extends ListeningPad {
  push: (key: PushedKey, at: number) => void;
}

/** In the order in which they appeared: keys belong to the last of the window on top. */
const pads: OpenPad[] = [];

/** Brings back what stood in the pad before the last quick keys: a scanner's are no amount. */
let restore: (() => void) | undefined;

/** Whether the last keys went to a pad, so that the Enter after them is meant for it, too. */
let typing = false;
const fastKeys = createKeyRun();
let lastAt = Number.NEGATIVE_INFINITY;

export function listenToKeyboard(pad: ListeningPad): () => void {
  const emit = (key: PushedKey) => key && press(pad, key);
  const filter = createKeyBurstFilter({ gapMs: SCANNER_GAP_MS, emit });
  // An amount waits for a moment only where goods are scanned, and where no scan is awaited in it.
  const isFiltered = () => pad.secret || (awaitsScans() && !pad.scanned);
  const push: OpenPad['push'] = (key, at) => (isFiltered() ? filter.push(key, at) : emit(key));
  const open = { ...pad, push };
  pads.push(open);
  return () => {
    filter.dispose();
    pads.splice(pads.indexOf(open), 1);
  };
}

function onKeyDown(event: KeyboardEvent): void {
  const pad = pads.findLast(({ entry }) => appModalKeyboardIsMine(entry));
  if (!pad || event.ctrlKey || event.metaKey || event.altKey || event.isComposing) return;
  if (isTextField(event.target)) return;

  if (event.key === 'Tab' && typing) leaveTypedField();
  const key = isDigit(event.key) ? event.key : KEY_NAMES[event.key];
  if (key === 'enter') {
    onEnter(event, pad);
    return;
  }
  const isWanted = key !== undefined && pad.wants(key);
  const isCharacter = event.key.length === 1;
  if (!isWanted && !(isCharacter && pad.wants('0'))) return;
  if (isWanted) {
    stop(event);
    typing = true;
  }
  if (!isCharacter) fastKeys.end(event.timeStamp);
  else if (fastKeys.add(event.key, event.timeStamp)) restore = pad.keep();
  lastAt = event.timeStamp;
  pad.push(isWanted ? key : '', event.timeStamp);
}

/** The Tab key leads on from the field that has the digits: else it might stop there first, and more went into it. */
function leaveTypedField(): void {
  const fields = [...document.querySelectorAll<HTMLElement>('[data-typed]')];
  fields.findLast((field) => !field.closest('[inert]'))?.focus();
}

function onEnter(event: KeyboardEvent, pad: OpenPad): void {
  const onOtherControl = !typing && (document.activeElement as HTMLElement | null)?.tabIndex === 0;
  const taken = pad.wants('enter') && !onOtherControl;
  // After digits it never presses what happens to have the focus.
  if (taken || typing) stop(event);
  const code = fastKeys.end(event.timeStamp);
  // With a keyboard's key for "000", a hand is as quick, but for the Enter after it.
  const isThousands = /^\d+000$/.test(code) && event.timeStamp - lastAt >= SCANNER_GAP_MS;
  const scanned = code.length >= (pad.scanned && !isThousands ? SHORTEST_SCAN : SHORTEST_BARCODE);
  typing = false;
  // A scanned code is no amount that anyone meant to confirm.
  if (scanned) {
    if (restore) flushSync(restore);
    pad.scanned?.(code);
  } else if (taken && !event.repeat) pad.push('enter', event.timeStamp);
}

/** An amount copied from a message, such as "Rp 25.000,00", replaces what was typed. */
function onPaste(event: ClipboardEvent): void {
  const pad = pads.findLast(({ entry }) => appModalKeyboardIsMine(entry));
  if (!pad || pad.secret || isTextField(event.target)) return;
  const amount = parsePastedAmount(event.clipboardData?.getData('text') ?? '', { comma: pad.wants(',') });
  if (amount === null) return;
  event.preventDefault();
  for (const key of ['clear', ...amount]) press(pad, key as HardwareKey);
}

/** Drawn before the next key comes, which builds on what this one left. */
const press = (pad: ListeningPad, key: HardwareKey) => flushSync(() => pad.press(key));

function stop(event: KeyboardEvent): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}

const stopTyping = () => {
  typing = false;
};

// Before anyone else hears of the key, the focused control included.
window.addEventListener('keydown', onKeyDown, true);
window.addEventListener('paste', onPaste);
window.addEventListener('focusin', stopTyping);
window.addEventListener('pointerdown', stopTyping, true);
