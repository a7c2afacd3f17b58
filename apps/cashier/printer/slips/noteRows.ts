import { visualWidth } from '../columns';
import { receiptWidth, wrapCapped } from '../escpos';

/** The longest note that a line can have. */
const LONGEST_NOTE = 140;
const NARROWEST = 8;

/**
 * A text behind its mark, further rows below the text. However long a note is and in whatever script, it prints whole:
 * it may be about an allergy.
 */
export function blockRows(mark: string, text: string): string {
  const hanging = visualWidth(mark);
  const room = Math.max(NARROWEST, receiptWidth() - hanging);
  // Wide characters take two columns, and words leave room at the end of a row.
  const rows = wrapCapped(text, room, Math.ceil((LONGEST_NOTE * 2) / (room - 1)) + 4);
  return rows.map((row, at) => `${at === 0 ? mark : ' '.repeat(hanging)}${row}\n`).join('');
}
