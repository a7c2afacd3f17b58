/** No write is longer than this; looking further for an end that was lost would take minutes. */
const LONGEST = 1_000_000;

/** Every record that still stands whole in a torn or overwritten JSON text. */
export function salvageRecords<T>(text: string, isRecord: (value: unknown) => value is T): T[] {
  const found: T[] = [];
  let start = text.indexOf('{');
  while (start >= 0) {
    const end = endOfObject(text, start);
    const record = end > 0 ? parsed(text.slice(start, end)) : undefined;
    const whole = isRecord(record);
    if (whole) found.push(record);
    start = text.indexOf('{', whole ? end : start + 1);
  }
  return found;
}

/** Where the object that begins at `start` has closed; 0 when it doesn't. */
function endOfObject(text: string, start: number): number {
  const limit = Math.min(text.length, start + LONGEST);
  let depth = 0;
  let quoted = false;
  for (let at = start; at < limit; at++) {
    const character = text[at];
    if (quoted) {
      if (character === '\\') at++;
      else if (character === '"') quoted = false;
    } else if (character === '"') {
      quoted = true;
    } else if (character === '{') {
      depth++;
    } else if (character === '}') {
      depth--;
      if (depth === 0) return at + 1;
    }
  }
  return 0;
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
