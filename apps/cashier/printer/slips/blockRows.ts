import { visualWidth } from '../columns';
import { receiptWidth, wrapCapped } from '../escpos';

const NARROWEST = 8;

/** A text behind its mark, further rows below the text. Never cut, however long: a note may be about an allergy. */
export function blockRows(mark: string, text: string): string {
  const hanging = visualWidth(mark);
  const room = Math.max(NARROWEST, receiptWidth() - hanging);
  return wrapCapped(text, room, Number.POSITIVE_INFINITY)
    .map((row, at) => `${at === 0 ? mark : ' '.repeat(hanging)}${row}\n`)
    .join('');
}
