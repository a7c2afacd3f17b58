/** The day is drawn at this scale, in points. */
export const BOARD_PX_PER_MIN = 2.2;
export const GUTTER = 56;
export const COLUMN_GAP = 8;
/** So narrow a column may get before the day scrolls sideways, and then each is as wide as it reads well. */
const [NARROWEST, MIN_COLUMN] = [108 + COLUMN_GAP, 136 + COLUMN_GAP];
const MIN_BLOCK = 30;
const [TITLE_LINE, SUB_LINE, CHROME] = [16, 15, 10];

export const blockHeight = (scaled: number): number => Math.max(MIN_BLOCK, Math.round(scaled - 2));

/** How many lines of text find room in a block. */
export function linesIn(height: number): 'one' | 'two' | 'full' {
  if (height < TITLE_LINE + SUB_LINE + CHROME) return 'one';
  return height < TITLE_LINE + 2 * SUB_LINE + CHROME ? 'two' : 'full';
}

/** How wide everybody's day is. Where not all fit, the last one in sight is cut: there are more. */
export function columnWidth(room: number, people: number): number {
  if (room >= people * NARROWEST) return room / Math.max(1, people);
  const inSight = Math.floor(room / MIN_COLUMN - 0.5) + 0.5;
  return room / Math.max(0.5, inSight);
}
