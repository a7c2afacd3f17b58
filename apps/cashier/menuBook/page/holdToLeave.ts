/**
 * Tells a long press from a short one, by pointer or by key. `timer` is set just while a press
 * lasts, and each way out goes through `end`.
 */
const HOLD_MS = 1_500;

/** A short touch only tells how it works: guests press whatever looks like a button. */
export function holdToLeave(element: HTMLElement, onHeld: () => void, onTap: () => void): void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const begin = () => {
    // A held key repeats its keydown; each repeat would start another timer.
    if (timer !== undefined) return;
    element.dataset.held = '';
    timer = setTimeout(() => {
      // Ends the press first, so that the release that follows finds no timer and isn't taken for
      // a tap.
      end();
      onHeld();
    }, HOLD_MS);
  };
  const end = () => {
    clearTimeout(timer);
    timer = undefined;
    delete element.dataset.held;
  };
  const letGo = () => {
    if (timer === undefined) return;
    end();
    onTap();
  };
  const isPress = ({ key }: KeyboardEvent) => key === 'Enter' || key === ' ';
  element.addEventListener('pointerdown', begin);
  element.addEventListener('pointerup', letGo);
  element.addEventListener('pointerleave', end);
  element.addEventListener('pointercancel', end);
  element.addEventListener('keydown', (event) => isPress(event) && begin());
  element.addEventListener('keyup', (event) => isPress(event) && letGo());
  element.addEventListener('blur', end);
}
