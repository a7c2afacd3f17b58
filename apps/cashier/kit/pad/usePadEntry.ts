import { useState } from 'react';
import { applyPadKey, refusedAt } from './applyPadKey';
import type { PadKey, PadMode, PadOptions } from './padKeys';

export interface PadEntryInput extends PadOptions {
  mode: PadMode;
  initial: string;
  replaceOnType?: boolean;
  fieldKey?: string | number;
  onTextChange?: (text: string) => void;
}

interface Entry {
  text: string;
  fieldKey?: string | number;
  /** The next key replaces the text it opened with. */
  fresh: boolean;
  /** Its decimal comma was typed with the dot of a keyboard. */
  commaFromDot: boolean;
  /** The limit that has swallowed the last key: what stands there isn't what was typed. */
  most: string | null;
}

const start = ({ initial, replaceOnType = false, fieldKey }: PadEntryInput): Entry => ({
  text: initial,
  fieldKey,
  fresh: replaceOnType,
  commaFromDot: false,
  most: null,
});

/** The text of an entry sheet while it is open. */
export function usePadEntry(input: PadEntryInput) {
  const [entry, setEntry] = useState(() => start(input));
  if (entry.fieldKey !== input.fieldKey) setEntry(start(input));

  const onKey = (key: PadKey, fromDot = false) => {
    const edits = key === 'back' || key === 'clear' || key === 'sign';
    const emptied = input.signed && entry.text.startsWith('-') ? '-' : '';
    const base = entry.fresh && !edits ? emptied : entry.text;
    const text = applyPadKey(base, key, input.mode, input);
    const newComma = key === ',' && !base.includes(',');
    setEntry({
      ...entry,
      text,
      most: refusedAt(base, key, input.mode, input),
      // A sign typed first still lets the next digit replace the value.
      fresh: entry.fresh && key === 'sign',
      commaFromDot: text.includes(',') && (newComma ? fromDot : entry.commaFromDot),
    });
    input.onTextChange?.(text);
  };
  const restore = () => {
    setEntry(entry);
    input.onTextChange?.(entry.text);
  };
  return { ...entry, onKey, restore };
}
