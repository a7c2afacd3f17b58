import type { CartLine } from './cartLine';

/** Cooks read a note whole, so it has to fit on narrow paper. */
export const LINE_NOTE_MAX_CHARS = 140;

export const clampLineNote = (text: string): string => [...text].slice(0, LINE_NOTE_MAX_CHARS).join('');

/** A package's note stands on the package itself; the others use theirs for what they are. */
export const canNoteLine = ({ parentLocalId, isOpenItem, rentalSessionId }: CartLine): boolean =>
  !parentLocalId && !isOpenItem && !rentalSessionId;

/** People separate their wishes by commas or lines. */
export const notePartsOf = (note: string): string[] =>
  note
    .split(/[,\n\r]/)
    .map((part) => part.trim())
    .filter(Boolean);

export const hasNotePart = (note: string, part: string): boolean =>
  notePartsOf(note).some((each) => each.toLowerCase() === part.trim().toLowerCase());

export function appendNoteChip(note: string, chip: string): string {
  const before = note.trimEnd();
  if (!before) return chip;
  if (hasNotePart(before, chip)) return note;
  return before.endsWith(',') ? `${before} ${chip}` : `${before}, ${chip}`;
}
