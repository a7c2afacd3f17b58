/** Below this width of the page, an entry opens in a sheet instead of a panel beside the lanes. */
export const NARROW_PAGE = 760;
export const PAGE_PAD_X = 32;
export const PANEL_W = 380;
export const LANE_GAP = 16;
export const LANE_MIN = 196;
export const LANE_MAX = 420;
/** Below this width of a lane, the amount of an entry stands under its title. */
export const CARD_ONE_LINE_MIN = 288;

export interface BoardLayout {
  panelBeside: boolean;
  lanesInRow: boolean;
  laneWidth: number;
  cardStacked: boolean;
}

export function boardLayout(pageWidth: number, laneCount: number): BoardLayout {
  const panelBeside = pageWidth >= NARROW_PAGE;
  const room = Math.max(0, pageWidth - PAGE_PAD_X - (panelBeside ? PANEL_W + LANE_GAP : 0));
  const lanes = Math.max(1, laneCount);
  const gaps = (lanes - 1) * LANE_GAP;
  const lanesInRow = lanes === 1 || room >= lanes * LANE_MIN + gaps;
  const laneWidth = Math.floor(Math.min(LANE_MAX, lanesInRow ? (room - gaps) / lanes : room));
  return { panelBeside, lanesInRow, laneWidth, cardStacked: laneWidth < CARD_ONE_LINE_MIN };
}
