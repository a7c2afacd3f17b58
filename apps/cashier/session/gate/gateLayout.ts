/** Heights from top to bottom. */
export interface PinColumnMetrics {
  padV: number;
  headerHeight: number;
  nameLines: number;
  labelGap: number;
  labelRowHeight: number;
  boxesGap: number;
  boxHeight: number;
  statusGap: number;
  statusHeight: number;
  keypadGap: number;
  keyGap: number;
  hintGap: number;
  hintLines: number;
  hintLineHeight: number;
}

const NORMAL: PinColumnMetrics = {
  padV: 16,
  headerHeight: 68,
  nameLines: 2,
  labelGap: 12,
  labelRowHeight: 36,
  boxesGap: 10,
  boxHeight: 56,
  statusGap: 6,
  statusHeight: 28,
  keypadGap: 2,
  keyGap: 5,
  hintGap: 12,
  hintLines: 2,
  hintLineHeight: 17,
};

const COMPACT: PinColumnMetrics = {
  padV: 6,
  headerHeight: 46,
  nameLines: 1,
  labelGap: 6,
  labelRowHeight: 36,
  boxesGap: 6,
  boxHeight: 56,
  statusGap: 4,
  statusHeight: 22,
  keypadGap: 2,
  keyGap: 4,
  hintGap: 8,
  hintLines: 1,
  hintLineHeight: 17,
};

const TIGHT: PinColumnMetrics = {
  padV: 2,
  headerHeight: 40,
  nameLines: 1,
  labelGap: 2,
  labelRowHeight: 32,
  boxesGap: 2,
  boxHeight: 44,
  statusGap: 2,
  statusHeight: 18,
  keypadGap: 0,
  keyGap: 2,
  hintGap: 2,
  hintLines: 1,
  hintLineHeight: 14,
};

/**
 * Tight wins when both flags are set, as rosterLayout does below 650, where compact holds too.
 */
export const pinColumnMetrics = (compact: boolean, tight = false): PinColumnMetrics =>
  tight ? TIGHT : compact ? COMPACT : NORMAL;

export const PIN_KEY_HEIGHT = 76;
export const PIN_COLUMN_WIDTH = 420;

/**
 * Both limits are compared with the usable height, after the insets are taken off: 680 is compact,
 * 640 is compact and tight.
 */
const COMPACT_BELOW = 700;
const TIGHT_BELOW = 650;
const BAR_HEIGHT = 64;
const TIGHT_BAR_HEIGHT = 52;
const STACKED_BELOW = 760;
const CARD_MAX = { width: 1216, height: 640 };
/** With one person to a row it grows with them. */
const TALL_CARD = { most: 960, head: 140, person: 82 };
/** The line at the foot, and a little air. */
const BELOW_CARD = 52;
/**
 * Taken off the roster's width in rosterLayout, together with the PIN column and 1 more.
 */
const ROSTER_MARGIN = 40;
/** Below the card of a usual tablet. */
const ROOM_LEFT = 32;

/** Without the space above and below it. */
export function pinColumnHeight(m: PinColumnMetrics): number {
  // Four rows of keys have three gaps between them. With NORMAL that is 4 * 76 + 3 * 5 = 319, and
  // the whole column comes to 583.
  const keys = 4 * PIN_KEY_HEIGHT + 3 * m.keyGap;
  const code = m.labelGap + m.labelRowHeight + m.boxesGap + m.boxHeight + m.statusGap + m.statusHeight;
  return m.headerHeight + code + m.keypadGap + keys + m.hintGap + m.hintLines * m.hintLineHeight;
}

/** How roster and PIN column share the window. */
export function rosterLayout(
  { width, height }: { width: number; height: number },
  { top, bottom } = { top: 0, bottom: 0 },
  people = 0,
) {
  const usable = height - top - bottom;
  const compact = usable < COMPACT_BELOW;
  const tight = usable < TIGHT_BELOW;
  const topBarHeight = tight ? TIGHT_BAR_HEIGHT : BAR_HEIGHT;
  const stacked = width < STACKED_BELOW;
  const padH = stacked ? 16 : 32;
  const padTop = tight ? 4 : compact ? 6 : 12;
  const padBottom = stacked ? 16 : 0;
  // The outer max keeps the width from going negative in a window narrower than its own padding.
  const cardWidth = Math.max(0, Math.min(CARD_MAX.width, width - 2 * padH));
  const shared = { compact, tight, topBarHeight, stacked, padTop, padBottom, padH, cardWidth };
  // Stacked, the card has no set height, so the PIN column isn't measured. Two columns start at a
  // card width of 552, which is a window 584 wide.
  if (stacked)
    return { ...shared, columns: cardWidth - 32 >= 520 ? 2 : 1, narrowRows: false, cardHeight: null };

  const metrics = pinColumnMetrics(compact, tight);
  // The padding is added here because pinColumnHeight leaves it out: 583 + 2 * 16 = 615 for
  // NORMAL.
  const least = pinColumnHeight(metrics) + 2 * metrics.padV;
  const room = usable - topBarHeight - padTop - padBottom - BELOW_CARD;
  // A window 1280 wide gives a card of 1216 and a roster of 755. The roster reaches 440, and with
  // it two columns, at a window width of 965.
  const rosterWidth = cardWidth - PIN_COLUMN_WIDTH - 1 - ROSTER_MARGIN;
  const grown = Math.min(TALL_CARD.most, TALL_CARD.head + people * TALL_CARD.person);
  // Two columns keep the usual height. A single one grows with the people: 7 need 140 + 7 * 82 =
  // 714, and from 10 on the limit of 960 holds.
  const highest = rosterWidth >= 440 ? CARD_MAX.height : Math.max(CARD_MAX.height, grown);
  // On a large screen the card stands in the middle, like those before and after it.
  const above = Math.max(0, Math.floor((room - highest - ROOM_LEFT) / 2));
  // The column's own height wins over the room: with 700 usable the room is 572, yet the card gets
  // 615 so that no key is cut off. With 1000 usable the room is 872, the card 640, and 100 is
  // added above it.
  return {
    ...shared,
    padTop: padTop + above,
    columns: rosterWidth >= 440 ? 2 : 1,
    narrowRows: rosterWidth >= 440 && rosterWidth < 600,
    cardHeight: Math.max(least, Math.min(highest, room)),
  };
}
