import { CONTENT_MAX } from '../theme/spacing';

const MIN_CELL_DP = 185;
const MIN_GRID_COLUMNS = 2;
const MAX_GRID_COLUMNS = 5;
/** What a name needs beside a small picture, and beside a large one. */
const MIN_LOW_TILE = 210;
const MIN_TALL_TILE = 220;
/** Name, price and a word beside it. */
const MIN_LINE_TILE = 200;

/** Somebody wants many of them: below a picture the price has a line of its own, without one it shares it. */
const MIN_SLIM_TILE = 120;
const MIN_BARE_TILE = 165;

/** Picture beside the text, a small one in a low tile, or above it; a slim card has a line more and less beside the price. */
export type PictureKind = 'tall' | 'low' | 'card' | 'slim';
/**
 * In a menu without photos the names have the whole tile, a lower one where there are only two columns. A "line" shows
 * as many as possible.
 */
export type TileKind = PictureKind | 'name' | 'lowName' | 'line';
export const TILE_HEIGHT: Record<TileKind, number> = {
  tall: 140,
  low: 72,
  card: 196,
  slim: 204,
  name: 92,
  lowName: 88,
  line: 72,
};

export const autoColumnsForPaneWidth = (paneWidth: number): number =>
  Math.min(MAX_GRID_COLUMNS, Math.max(MIN_GRID_COLUMNS, Math.floor(paneWidth / MIN_CELL_DP)));

/** As many as somebody has chosen, where they can still be read. */
export function resolveGridColumns(chosen: number, paneWidth: number, hasPhotos: boolean): number {
  const least = hasPhotos ? MIN_SLIM_TILE : MIN_BARE_TILE;
  const most = Math.min(MAX_GRID_COLUMNS, Math.floor(paneWidth / least));
  return Math.max(MIN_GRID_COLUMNS, Math.min(most, chosen));
}

/** As many columns as fit, or as were chosen, and the tile that suits their width. */
export function gridLayoutFor(
  paneWidth: number,
  hasPhotos: boolean,
  chosen?: number,
): { columns: number; kind: TileKind } {
  if (chosen) {
    const columns = resolveGridColumns(chosen, paneWidth, hasPhotos);
    const tile = paneWidth / columns;
    if (!hasPhotos) return { columns, kind: columns > 2 ? 'name' : 'lowName' };
    return { columns, kind: tile >= MIN_TALL_TILE ? 'tall' : tile >= MIN_CELL_DP ? 'card' : 'slim' };
  }
  if (!hasPhotos) {
    const columns = autoColumnsForPaneWidth(paneWidth);
    return { columns, kind: columns > 2 ? 'name' : 'lowName' };
  }
  const columns = Math.min(MAX_GRID_COLUMNS, Math.floor(paneWidth / MIN_TALL_TILE));
  if (columns > 2) return { columns, kind: 'tall' };
  return { columns: 2, kind: paneWidth / 2 < MIN_LOW_TILE ? 'card' : 'low' };
}

/** For shops, which have more goods than a menu has dishes. */
export const lineLayoutFor = (paneWidth: number): { columns: number; kind: TileKind } => ({
  columns: Math.max(1, Math.min(MAX_GRID_COLUMNS, Math.floor(paneWidth / MIN_LINE_TILE))),
  kind: 'line',
});

/** Lower ones have no room for a list with something above and below it. */
export const LOW_WINDOW = 480;
/** On lower phones the lines of an order need the room more than what stands around them. */
export const SHORT_PHONE = 700;
/** In narrower ones the names beside the order would be cut off. */
export const PAIR_FROM = 720;

export function orderPaneWidthFor(windowWidth: number): number {
  if (windowWidth >= 1280) return 480;
  return windowWidth >= 1024 ? 400 : 340;
}

/** A rail of this width stands at the left of every view. */
export const RAIL_WIDTH = 96;

/** Beside a list, which on a large screen leaves what it doesn't need. */
export const detailPaneWidthFor = (windowWidth: number): number =>
  Math.max(orderPaneWidthFor(windowWidth), windowWidth - RAIL_WIDTH - CONTENT_MAX);
