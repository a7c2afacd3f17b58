/** Smaller, nobody reads it. */
const SMALLEST = 0.5;
/** What stands within the text in a size of its own doesn't shrink with it, so one step may not do. */
const STEPS = 6;
/** Of the size before: where several share a row, a smaller text is also given less room. */
const LARGEST_STEP = 0.97;
/** From then on it may be larger again. */
const ROOMIER = 1.1;

type Fit = (element: HTMLElement | null) => (() => void) | undefined;
const known = new Map<number, Fit>();

/** For `ref`: what a device does by itself with `adjustsFontSizeToFit`, a browser doesn't. For texts of one line. */
export function fitToRoom(smallest = SMALLEST): Fit {
  const found = known.get(smallest);
  if (found) return found;
  const fit: Fit = (element) => {
    if (!element) return undefined;
    const own = element.style.fontSize;
    let least = 0;
    let whole = 0;
    const draw = (isNew: boolean) => {
      const room = element.parentElement?.clientWidth ?? 0;
      // Beside others that fit themselves, each change moves all of them: begun anew each time, they would never rest.
      if (isNew || room > least * ROOMIER) {
        element.style.fontSize = own;
        element.style.textOverflow = '';
        least = room;
        whole = 0;
      }
      least = Math.min(least, room);
      if (element.scrollWidth <= element.clientWidth) return;
      let size = Number.parseFloat(getComputedStyle(element).fontSize);
      whole ||= size;
      for (let step = 0; step < STEPS && element.scrollWidth > element.clientWidth; step += 1) {
        const fitting = Math.min(element.clientWidth / element.scrollWidth, LARGEST_STEP);
        size = Math.max(whole * smallest, size * fitting);
        element.style.fontSize = `${size}px`;
      }
      if (element.scrollWidth > element.clientWidth) element.style.textOverflow = 'ellipsis';
    };
    draw(true);
    const words = new MutationObserver(() => draw(true));
    // A chosen one is bolder, and so wider: that is in its class.
    words.observe(element, {
      characterData: true,
      childList: true,
      subtree: true,
      attributeFilter: ['class'],
    });
    const room = new ResizeObserver(() => draw(false));
    if (element.parentElement) room.observe(element.parentElement);
    return () => {
      words.disconnect();
      room.disconnect();
    };
  };
  known.set(smallest, fit);
  return fit;
}
