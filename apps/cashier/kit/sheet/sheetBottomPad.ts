/** The space below a sheet's content: the system's bar at the bottom edge, and the keyboard over it. */
export function sheetBottomPad(query: {
  /** 0 while it is hidden. */
  kbHeight: number;
  /** By how much the system made the window smaller for the keyboard. */
  windowShrunk: number;
  insetsBottom: number;
  os: string;
  apiLevel?: number;
}): number {
  const { kbHeight, insetsBottom } = query;
  if (kbHeight <= 0 || query.windowShrunk >= kbHeight * 0.5) return insetsBottom;
  // Since Android 11 the height is told without the bar below the keyboard.
  const withoutBar = query.os === 'android' && (query.apiLevel ?? 0) >= 30;
  return withoutBar ? insetsBottom + kbHeight : Math.max(insetsBottom, kbHeight);
}
