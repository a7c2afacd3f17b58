export interface EmphasisRun {
  text: string;
  kind: 'plain' | 'negative' | 'addition';
}

const NEGATIVE = ['tidak pakai', 'tidak boleh', 'nggak pakai', 'gak pakai', 'ga pakai']
  .concat(['without', 'jangan', 'tanpa', 'less', 'no'])
  .concat(['不要', '去', '少', '免']);
const ADDITION = ['double', 'extra', 'tambah', 'pakai', '双份', '加', '多'];

const isChinese = (word: string) => /\p{Script=Han}/u.test(word);
const longestFirst = (words: string[]) => words.sort((a, b) => b.length - a.length).join('|');
const ALL = [...NEGATIVE, ...ADDITION];
/** Latin words count only as a whole: "less" isn't in "sugarless". */
const LATIN = new RegExp(
  `(^|[^\\p{L}\\p{N}])(?:${longestFirst(ALL.filter((word) => !isChinese(word)))})(?![\\p{L}\\p{N}])`,
  'giu',
);
const CHINESE = new RegExp(longestFirst(ALL.filter(isChinese)), 'gu');

/** Cuts an option into what is left out, what comes on top, and the rest. Joined again they are the option. */
export function modifierEmphasis(text: string): EmphasisRun[] {
  const words = [...text.matchAll(LATIN), ...text.matchAll(CHINESE)]
    .map(({ 0: found, 1: before = '', index }) => ({
      word: found.slice(before.length),
      index: index + before.length,
    }))
    .sort((a, b) => a.index - b.index);
  const runs: EmphasisRun[] = [];
  let at = 0;
  for (const { word, index } of words) {
    if (index < at) continue;
    if (index > at) runs.push({ text: text.slice(at, index), kind: 'plain' });
    runs.push({ text: word, kind: NEGATIVE.includes(word.toLowerCase()) ? 'negative' : 'addition' });
    at = index + word.length;
  }
  if (at < text.length || runs.length === 0) runs.push({ text: text.slice(at), kind: 'plain' });
  return runs;
}
