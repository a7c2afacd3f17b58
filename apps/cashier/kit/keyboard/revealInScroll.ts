interface Target {
  top: number;
  bottom: number;
  margin: number;
  scrollY: number;
  viewportH: number;
}

/** Where to scroll so that the target shows with its margin; null when it does. Of a tall one its head shows. */
export function revealInScroll({ top, bottom, margin, scrollY, viewportH }: Target): number | null {
  const from = top - margin;
  const to = bottom + margin;
  if (from >= scrollY && to <= scrollY + viewportH) return null;
  return Math.max(0, from < scrollY || to - from > viewportH ? from : to - viewportH);
}
