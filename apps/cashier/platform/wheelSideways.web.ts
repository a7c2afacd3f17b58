const SCROLLS = /auto|scroll/;

/** A mouse wheel only knows up and down: over a row that hides its bar, and where nothing else scrolls, it goes sideways. */
export function scrollRowsByWheel(): void {
  const listen = ({ target, deltaX, deltaY, ctrlKey, shiftKey }: WheelEvent) => {
    // A touchpad finds its way by itself, and so does the wheel with one of these keys.
    if (deltaX !== 0 || ctrlKey || shiftKey) return;
    let row: Element | undefined;
    for (let part = target as Element | null; part; part = part.parentElement) {
      const { overflowX, overflowY, scrollbarWidth } = getComputedStyle(part);
      if (SCROLLS.test(overflowY) && part.scrollHeight > part.clientHeight) return;
      // Heads of columns can't be swiped: they follow what stands below.
      const isRow = scrollbarWidth === 'none' && SCROLLS.test(overflowX);
      if (isRow && part.scrollWidth > part.clientWidth) row ??= part;
    }
    row?.scrollBy({ left: deltaY });
  };
  // The browser needn't wait for it before it scrolls.
  addEventListener('wheel', listen, { passive: true });
}
