const TITLES = new Set(
  [
    'pak bapak bpk bu ibu mas mbak mba kak bang abang teh aa om tante koh ko cik ci mbok uda uni dik adik neng akang',
    'kang ning cak',
    'dr drg drh bd ns apt ftr prof ir drs dra',
    'h hj haji ust ustadz ustadzah',
  ].flatMap((group) => group.split(' ')),
);
const MOST_TITLES = 2;

export const isNameTitle = (word: string): boolean =>
  TITLES.has(word.toLocaleLowerCase('id').replace(/\.$/, ''));

/** How many titles stand before the name. The last word is always the name. */
export function titleRun(words: readonly string[]): number {
  const most = Math.min(MOST_TITLES, words.length - 1);
  let count = 0;
  while (count < most && isNameTitle(words[count]!)) count += 1;
  return count;
}

/** How people call each other: "Bu Sari Lestari" is "Bu Sari", and never just "Bu". */
export function shortName(fullName: string): string {
  const words = fullName.split(/\s+/).filter(Boolean);
  return words.slice(0, titleRun(words) + 1).join(' ');
}

/** Whether one name may be the other, written down by somebody else: "Budi", "Pak Budi" and "Budi Santoso". */
export function mayBeSameName(one: string, other: string): boolean {
  const [shorter, longer] = [one, other]
    .map((name) => name.toLocaleLowerCase('id').split(/\s+/).filter(Boolean))
    .map((words) => words.slice(titleRun(words)))
    .sort((a, b) => a.length - b.length);
  return shorter!.every((word) => longer!.includes(word));
}
