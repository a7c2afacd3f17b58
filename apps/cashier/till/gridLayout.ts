const MIN_TILE = 185;

export interface GridLayout {
  columns: number;
  /** Low tiles with a small picture, where the pane is too narrow for tall ones. */
  flat: boolean;
  tileHeight: number;
}

/** Two to five columns, none narrower than a name needs. */
export function gridLayoutFor(paneWidth: number): GridLayout {
  const fitting = Number.isFinite(paneWidth) ? Math.floor(paneWidth / MIN_TILE) : 0;
  const columns = Math.min(5, Math.max(2, fitting));
  const flat = columns === 2;
  return { columns, flat, tileHeight: flat ? 72 : 140 };
}

export function orderPaneWidthFor(windowWidth: number): number {
  if (windowWidth >= 1280) return 480;
  return windowWidth >= 1024 ? 400 : 340;
}
