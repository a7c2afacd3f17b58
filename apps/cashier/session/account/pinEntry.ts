/*
 * Pure transitions for typing a new PIN key by key: the old state goes in, a new one comes out.
 * The mode decides in startPinEntry whether a current PIN or password stands first, pinEntryKey
 * moves on by itself once a PIN is full, and pinEntryBack undoes a step. The mode isn't kept in
 * the state, so callers must pass the same one throughout an entry.
 */
import { PIN_LENGTH } from '@meradin/domain/access/pinLength';

/**
 * What stands before the new PIN: the current one ("own"), nothing ("reset"), or something that is typed as text
 * ("password").
 */
export type PinEntryMode = 'own' | 'reset' | 'password';

export interface PinEntryState {
  step: 'current' | 'new' | 'confirm';
  current: string;
  next: string;
  confirm: string;
  error: null | 'confirmMismatch' | 'sameAsCurrent';
}

/** The key is a digit, "back" or "clear". */
export const applyPinKey = (pin: string, key: string): string => {
  if (key === 'clear') return '';
  // Digits beyond PIN_LENGTH are cut off, and "back" on an empty PIN leaves it empty.
  return key === 'back' ? pin.slice(0, -1) : (pin + key).slice(0, PIN_LENGTH);
};
export const isFull = (pin: string) => pin.length === PIN_LENGTH;

export const startPinEntry = (mode: PinEntryMode): PinEntryState => ({
  step: mode === 'reset' ? 'new' : 'current',
  current: '',
  next: '',
  confirm: '',
  error: null,
});

export function pinEntryKey(state: PinEntryState, key: string, mode: PinEntryMode): PinEntryState {
  const typed = { ...state, error: null };
  if (state.step === 'current') {
    // A password isn't typed with these keys; pinEntryPasswordDone ends this step instead.
    if (mode !== 'own') return state;
    const current = applyPinKey(state.current, key);
    return { ...typed, current, step: isFull(current) ? 'new' : 'current' };
  }
  if (state.step === 'new') {
    const next = applyPinKey(state.next, key);
    if (mode === 'own' && isFull(next) && next === state.current) {
      return { ...state, next: '', error: 'sameAsCurrent' };
    }
    return { ...typed, next, step: isFull(next) ? 'confirm' : 'new' };
  }
  const confirm = applyPinKey(state.confirm, key);
  // A full match stays on "confirm", where pinEntryReady turns true. A mismatch empties both
  // entries, since the slip may be in either.
  if (!isFull(confirm) || confirm === state.next) return { ...typed, confirm };
  return { ...state, step: 'new', next: '', confirm: '', error: 'confirmMismatch' };
}

/** Null where nothing stands before the step. */
export function pinEntryBack(state: PinEntryState, mode: PinEntryMode): PinEntryState | null {
  // If the new PIN stayed full, the next digit would be cut off and lead straight back to
  // "confirm".
  if (state.step === 'confirm') return { ...state, step: 'new', next: '', confirm: '', error: null };
  return state.step === 'new' && mode !== 'reset' ? startPinEntry(mode) : null;
}

/** The password was typed into its own field. */
export const pinEntryPasswordDone = (state: PinEntryState): PinEntryState =>
  state.step === 'current' ? { ...state, step: 'new', error: null } : state;

export const pinEntryDigits = ({ step, current, next, confirm }: PinEntryState): string =>
  ({ current, new: next, confirm })[step];

export function pinEntryPosition({ step }: PinEntryState, mode: PinEntryMode): { n: number; total: number } {
  const steps = mode === 'reset' ? ['new', 'confirm'] : ['current', 'new', 'confirm'];
  // "new" is 1 of 2 for "reset", but 2 of 3 otherwise.
  return { n: steps.indexOf(step) + 1, total: steps.length };
}

export const pinEntryReady = ({ current, next, confirm }: PinEntryState, mode: PinEntryMode): boolean =>
  (mode !== 'own' || isFull(current)) && isFull(next) && confirm === next;
