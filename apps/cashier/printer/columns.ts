/** Every character below this code takes one column, which spares most texts the search for others. */
const FIRST_ODD = 0x300;

/** Accents, skin tones and directions belong to the character before them. */
const PART =
  /[\u0300-\u036f\u064b-\u065f\u200b-\u200f\u202a-\u202e\u2060-\u2069]|[\ufe00-\ufe0f]|[\u{1f3fb}-\u{1f3ff}]/u;
/** Joins pictures into one: a family is as wide as a person. */
const JOINER = '\u200d';

const WIDE =
  /[\u1100-\u115f\u231a\u231b\u23e9-\u23ec\u23f0\u23f3\u25fd\u25fe\u2614\u2615\u2648-\u2653\u267f\u2693\u26a1\u26aa\u26ab\u26bd\u26be\u26c4\u26c5\u26ce\u26d4\u26ea\u26f2\u26f3\u26f5\u26fa\u26fd\u2705\u270a\u270b\u2728\u274c\u274e\u2753-\u2755\u2757\u2795-\u2797\u27b0\u27bf\u2b1b\u2b1c\u2b50\u2b55\u2e80-\u303e\u3041-\u4dbf\u4e00-\ua4cf\ua960-\ua97c\uac00-\ud7a3\uf900-\ufaff\ufe10-\ufe19\ufe30-\ufe6f\uff01-\uff60\uffe0-\uffe6\u{1f300}-\u{1f64f}\u{1f680}-\u{1f6ff}\u{1f900}-\u{1faff}\u{20000}-\u{3fffd}]/u;

const columnsOf = (char: string): number =>
  char.charCodeAt(0) < FIRST_ODD ? 1 : PART.test(char) ? 0 : WIDE.test(char) ? 2 : 1;

/** The longest beginning of a text that fits. */
export function visualSlice(text: string, columns: number): string {
  let used = 0;
  let end = 0;
  let before = '';
  for (const char of text) {
    used += before === JOINER ? 0 : columnsOf(char);
    if (used > columns) break;
    end += char.length;
    before = char;
  }
  return text.slice(0, end);
}

/** The columns a text takes on paper. */
export function visualWidth(text: string): number {
  let columns = 0;
  let before = '';
  for (const char of text) {
    columns += before === JOINER ? 0 : columnsOf(char);
    before = char;
  }
  return columns;
}
