/** Kept free between a popover and the edges of its container. */
const MARGIN = 8;

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most));

/** A menu's place below the control that opens it, pushed up over it where too little room is left. */
export function anchoredMenuBox(query: {
  /** In window coordinates. */
  anchor: { x: number; y: number; w: number; h: number };
  width: number;
  windowW: number;
  /** The lowest point that the menu may reach. */
  bottom: number;
  align: 'left' | 'right';
  margin?: number;
  minHeight?: number;
  gap?: number;
}) {
  const { anchor, windowW, bottom, align, margin = MARGIN, minHeight = 120, gap = 0 } = query;
  const maxWidth = Math.max(0, windowW - 2 * margin);
  const furthest = windowW - margin - Math.min(query.width, maxWidth);
  const top = clamp(anchor.y + anchor.h + gap, margin, bottom - margin - minHeight);
  return {
    top,
    maxHeight: Math.max(0, Math.floor(bottom - top - margin)),
    maxWidth,
    ...(align === 'left'
      ? { left: clamp(anchor.x, margin, furthest) }
      : { right: clamp(windowW - (anchor.x + anchor.w), margin, furthest) }),
  };
}

/** The lowest point that a menu may reach in an overlay. */
export function overlayFloor(query: { overlayH: number; insetBottom: number; boundBottom?: number }): number {
  const floor = query.overlayH - Math.max(0, query.insetBottom);
  return Math.min(floor, query.boundBottom ?? floor);
}

/** Fits a card into its container, from the edge that it hangs on; null while the container has no size. */
export function fitPopover(query: {
  containerH: number;
  containerW: number;
  top?: number;
  bottom?: number;
  width: number;
  margin?: number;
  minHeight?: number;
}) {
  const { containerH, containerW, top, bottom, margin = MARGIN, minHeight = 180 } = query;
  if (containerH <= 0 || containerW <= 0) return null;
  const distance = clamp(bottom ?? top ?? margin, margin, containerH - margin - minHeight);
  return {
    ...(bottom === undefined ? { top: distance } : { bottom: distance }),
    maxHeight: Math.max(0, containerH - distance - margin),
    width: clamp(query.width, 0, containerW - 2 * margin),
  };
}
