export const RAIL_TILE_GAP = 2;
export const RAIL_TILE_MIN_H = 36;

const USUAL = { wide: 44, narrow: 46 };
const ICON = 20;
const ICON_GAP = 1;
const AIR = 2;

export type RailWidth = keyof typeof USUAL;

/** The least height that still holds icon and label; the label's height follows the text size of the device. */
export function railTileFloor(width: RailWidth, labelHeight: number): number {
  if (labelHeight <= 0) return RAIL_TILE_MIN_H;
  const content = width === 'wide' ? Math.max(ICON, labelHeight) : ICON + ICON_GAP + labelHeight;
  return Math.max(RAIL_TILE_MIN_H, Math.ceil(content) + AIR);
}

/** Tiles shrink so that all fit; below their floor the rail scrolls instead. */
export function railTileHeight(available: number, count: number, width: RailWidth, labelHeight = 0): number {
  const floor = railTileFloor(width, labelHeight);
  if (available <= 0 || count <= 0) return Math.max(USUAL[width], floor);
  const share = Math.floor((available - (count - 1) * RAIL_TILE_GAP) / count);
  return Math.max(Math.min(share, USUAL[width]), floor);
}
