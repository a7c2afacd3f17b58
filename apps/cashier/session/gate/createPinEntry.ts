import { PIN_LENGTH } from '@meradin/domain/access/pinLength';

/** A new PIN is typed twice. */
export interface CreatePinEntry {
  first: string;
  typed: string;
  /** The second was another one, so both start over. */
  mismatch: boolean;
}

export const emptyPinEntry: CreatePinEntry = { first: '', typed: '', mismatch: false };

export const isConfirmed = ({ first, typed }: CreatePinEntry): boolean => first !== '' && typed === first;

/** A digit, "back" or "clear". */
export function applyCreatePinKey(entry: CreatePinEntry, key: string): CreatePinEntry {
  const { first, typed } = entry;
  if (key === 'clear') return { ...entry, typed: '' };
  if (key === 'back') return { ...entry, typed: typed.slice(0, -1) };
  if (typed.length >= PIN_LENGTH) return entry;
  const next = typed + key;
  if (next.length < PIN_LENGTH || next === first) return { first, typed: next, mismatch: false };
  return first ? { ...emptyPinEntry, mismatch: true } : { first: next, typed: '', mismatch: false };
}
