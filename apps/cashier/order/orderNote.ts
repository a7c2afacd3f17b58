/** A guest's note for the whole order travels in the note of one of its lines. */
const ORDER_NOTE_MARK = '[Pesanan]';
export const ORDER_NOTE_PREFIX = `${ORDER_NOTE_MARK} `;

export function splitOrderNote(note: string | undefined): { isOrderScoped: boolean; text: string } {
  const text = note?.trim() ?? '';
  return text.startsWith(ORDER_NOTE_MARK)
    ? { isOrderScoped: true, text: text.slice(ORDER_NOTE_MARK.length).trim() }
    : { isOrderScoped: false, text };
}
