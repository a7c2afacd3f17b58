/** The day is drawn at this scale, in points. */
export const BOARD_PX_PER_MIN = 2.2;
export const GUTTER = 56;
export const COLUMN_GAP = 8;
/** Narrower columns scroll sideways instead. */
export const MIN_COLUMN = 136;
const MIN_BLOCK = 30;
const [TITLE_LINE, SUB_LINE, CHROME] = [16, 15, 10];

export const blockHeight = (scaled: number): number => Math.max(MIN_BLOCK, Math.round(scaled - 2));

/** How many lines of text find room in a block. */
export function linesIn(height: number): 'one' | 'two' | 'full' {
  if (height < TITLE_LINE + SUB_LINE + CHROME) return 'one';
  return height < TITLE_LINE + 2 * SUB_LINE + CHROME ? 'two' : 'full';
}
