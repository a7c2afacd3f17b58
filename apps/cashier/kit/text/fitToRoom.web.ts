/** Smaller, nobody reads it. */
const SMALLEST = 0.5;
/** What stands within the text in a size of its own doesn't shrink with it, so one step may not do. */
const STEPS = 4;

type Fit = (element: HTMLElement | null) => (() => void) | undefined;
const known = new Map<number, Fit>();

/** For `ref`: what a device does by itself with `adjustsFontSizeToFit`, a browser doesn't. For texts of one line. */
export function fitToRoom(smallest = SMALLEST): Fit {
  const found = known.get(smallest);
  if (found) return found;
  const fit: Fit = (element) => {
    if (!element) return undefined;
    const own = element.style.fontSize;
    const draw = () => {
      element.style.fontSize = own;
      if (element.scrollWidth <= element.clientWidth) return;
      const whole = Number.parseFloat(getComputedStyle(element).fontSize);
      let size = whole;
      for (let step = 0; step < STEPS && element.scrollWidth > element.clientWidth; step += 1) {
        // A tenth of a pixel less: the browser rounds both widths.
        size = Math.max(whole * smallest, (size * element.clientWidth) / element.scrollWidth - 0.1);
        element.style.fontSize = `${size}px`;
      }
    };
    draw();
    const words = new MutationObserver(draw);
    words.observe(element, { characterData: true, childList: true, subtree: true });
    const room = new ResizeObserver(draw);
    if (element.parentElement) room.observe(element.parentElement);
    return () => {
      words.disconnect();
      room.disconnect();
    };
  };
  known.set(smallest, fit);
  return fit;
}
