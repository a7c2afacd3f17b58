/*
 * Finds marked allergies in a round and, for unmarked lines, texts that sound like one. Flag and
 * hint are worked out independently; the caller chooses which to show.
 */
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { modifierEmphasis } from './modifierEmphasis';

type Line = Pick<KitchenTicketRow, 'allergy' | 'note' | 'modifiers'>;

const WORDS = ['alergi', 'allergy', 'allergic', 'alergic', 'halal', '过敏', '敏感'];
const ALLERGENS = ['kacang', 'peanut', 'udang', 'shrimp', 'seafood', 'susu', 'milk', 'gluten', 'telur'];

/**
 * Allergens match as parts of words, so "susunya" contains "susu". That is why they also need a
 * negative run.
 */
const isHint = (text: string) => {
  const low = text.toLowerCase();
  if (WORDS.some((word) => low.includes(word))) return true;
  return (
    ALLERGENS.some((word) => low.includes(word)) &&
    modifierEmphasis(text).some(({ kind }) => kind === 'negative')
  );
};

/** What sounds like an allergy although nobody has marked it as one. */
export function allergyHint(line: Line): string | null {
  if (line.allergy) return null;
  // The note is tried before the options, and the first match is returned trimmed but otherwise as
  // written.
  return [line.note ?? '', ...line.modifiers].find((text) => text.trim() && isHint(text))?.trim() ?? null;
}

export interface RoundAllergy {
  flagged: boolean;
  notes: string[];
  hint: string | null;
}

export function roundAllergy(lines: readonly Line[]): RoundAllergy {
  const flagged = lines.filter(({ allergy }) => allergy);
  // A flagged line without a note still sets `flagged`; it just adds nothing to `notes`.
  return {
    flagged: flagged.length > 0,
    notes: flagged.map(({ note }) => note?.trim() ?? '').filter(Boolean),
    hint: lines.map(allergyHint).find((hint) => hint !== null) ?? null,
  };
}
