const MIN_TILE = 185;
/** What a name needs beside a picture. */
const MIN_LOW_TILE = 210;

/** Picture beside the text, a small one in a low tile, or above it. */
export type TileKind = 'tall' | 'low' | 'card';
export const TILE_HEIGHT: Record<TileKind, number> = { tall: 140, low: 72, card: 196 };

/** Two to five columns, and the tile that suits their width. */
export function gridLayoutFor(paneWidth: number): { columns: number; kind: TileKind } {
  const columns = Math.min(5, Math.max(2, Math.floor(paneWidth / MIN_TILE)));
  if (columns > 2) return { columns, kind: 'tall' };
  return { columns, kind: paneWidth / 2 < MIN_LOW_TILE ? 'card' : 'low' };
}

export function orderPaneWidthFor(windowWidth: number): number {
  if (windowWidth >= 1280) return 480;
  return windowWidth >= 1024 ? 400 : 340;
}
