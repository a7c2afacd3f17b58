/** Chinese ones take the room of two. */
const WIDE = /\p{Script=Han}/gu;

/**
 * After how many lines a text is cut off, where at least `letters` have room on each. One that surely fits isn't cut,
 * since a browser paints every text that is by itself, which takes longer.
 */
export const cutAfter = (lines: number, text: string, letters: number): number | undefined =>
  text.replace(WIDE, '  ').length > (lines - 1) * letters ? lines : undefined;
