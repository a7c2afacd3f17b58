// Outlets name their tables "4" or "Meja 4", and texts around them may say "meja" too: the word shows once.
// Rooms and courts that are rented out have words of their own.
const STARTS_WITH_WORD =
  /^\s*(?:(?:meja|table|ruang(?:an)?|room|kamar|bilik|kafe|konsol|console|lapangan|court|studio|tv|unit)(?![a-z])|餐?桌|包[厢间])/i;
const WORD_BEFORE = /(?:(^|[^a-z])(?:meja|table)|餐?桌[号台位]?)\s*$/i;
/** Chinese may put the word behind the number: 4号桌. */
const WORD_BEHIND = /^\s*(?:号桌|[号桌])/;

export function startsWithTableWord(text: string): boolean {
  return STARTS_WITH_WORD.test(text);
}

/** "Meja 4" for the table "4" as for the table "Meja 4". */
export function tableTitle(code: string, word: string): string {
  return startsWithTableWord(code) ? code : `${word.trim()} ${code}`.trim();
}

/** Fills `{name}` placeholders. Names without a value stay as they are. */
export function interpolateTableAware(template: string, values: Readonly<Record<string, unknown>>): string {
  let text = '';
  let from = 0;
  for (const { 0: placeholder, 1: name = '', index } of template.matchAll(/\{(\w+)\}/g)) {
    text += template.slice(from, index);
    from = index + placeholder.length;
    if (!Object.hasOwn(values, name)) {
      text += placeholder;
      continue;
    }
    const value = String(values[name]);
    if (startsWithTableWord(value)) {
      text = text.replace(WORD_BEFORE, '$1');
      from += WORD_BEHIND.exec(template.slice(from))?.[0].length ?? 0;
    }
    text += value;
  }
  return text + template.slice(from);
}
