/** Something that can be found: one setting, or a whole panel. */
export interface Findable {
  label: string;
  /** What people also call it. */
  words: string;
}

const plain = (text: string) => text.toLowerCase().normalize('NFD').replace(/\p{M}/gu, '');

export const wordsOf = (query: string): string[] => plain(query).split(/\s+/).filter(Boolean);

/**
 * What has all the words, in whatever order they were typed: first what is called so, above all what begins so, then what
 * people also call so.
 * Null while nothing is searched for.
 */
export function searchSettings<Entry extends Findable>(
  entries: readonly Entry[],
  query: string,
): Entry[] | null {
  const words = wordsOf(query);
  if (words.length === 0) return null;
  const has = (text: string) => words.every((word) => plain(text).includes(word));
  const begins = ({ label }: Entry) => plain(label).startsWith(words[0]!);
  const named = entries
    .filter(({ label }) => has(label))
    .sort((one, other) => Number(begins(other)) - Number(begins(one)));
  return [
    ...named,
    ...entries.filter((entry) => !named.includes(entry) && has(`${entry.label} ${entry.words}`)),
  ];
}

/** The label in pieces, those that were typed marked. */
export function foundIn(label: string, query: string): { text: string; isFound: boolean }[] {
  const flat = plain(label);
  // Letters with marks of their own would move the pieces.
  const words = flat.length === label.length ? wordsOf(query) : [];
  const isFound = Array.from(label, () => false);
  for (const word of words)
    for (let at = flat.indexOf(word); at >= 0; at = flat.indexOf(word, at + 1))
      isFound.fill(true, at, at + word.length);
  const pieces: { text: string; isFound: boolean }[] = [];
  [...label].forEach((letter, at) => {
    const last = pieces.at(-1);
    if (last && last.isFound === isFound[at]) last.text += letter;
    else pieces.push({ text: letter, isFound: isFound[at]! });
  });
  return pieces;
}
