import { type RefObject, useEffect } from 'react';

const CONTROLS = 'button:not([aria-disabled]), [role="button"]:not([aria-disabled])';
/** What lies far from the window is drawn once the list has got there. */
const FRAMES_TO_DRAW = 60;

/**
 * The Tab key stops once at a list, where it was left; the arrow keys, Home and End move among its controls. These
 * stay as they are drawn: which of them the Tab key may reach is settled when it is pressed.
 */
export function useArrowKeys(
  list: RefObject<HTMLElement | { getScrollableNode: () => unknown } | null>,
): void {
  useEffect(() => {
    let left: Element | undefined;
    const listen = (event: KeyboardEvent) => {
      const shown = list.current;
      const frame = (
        shown && 'getScrollableNode' in shown ? shown.getScrollableNode() : shown
      ) as HTMLElement | null;
      if (!frame || event.isComposing || event.altKey || event.ctrlKey || event.metaKey) return;
      // Whoever types elsewhere doesn't wait until the controls are gathered.
      if (event.key !== 'Tab' && !frame.contains(document.activeElement)) return;
      const controls = controlsIn(frame);
      const focused = controls.find((control) => control === document.activeElement);
      if (event.key === 'Tab') {
        left = focused ?? controls.find((control) => control === left) ?? controls.find(isInSight(frame));
        for (const control of controls) control.tabIndex = control === left ? 0 : -1;
      } else if (focused && !event.shiftKey) {
        const isUsed =
          event.key === 'Home' || event.key === 'End'
            ? goToEnd(frame, event.key)
            : goBeside(frame, focused, controls, event.key);
        if (isUsed) event.preventDefault();
      }
    };
    document.addEventListener('keydown', listen, true);
    return () => document.removeEventListener('keydown', listen, true);
  }, [list]);
}

const controlsIn = (frame: Element) => [...frame.querySelectorAll<HTMLElement>(CONTROLS)];

const isInSight = (frame: Element) => {
  const { top, left } = frame.getBoundingClientRect();
  return (control: Element) => {
    const place = control.getBoundingClientRect();
    return place.top >= top && place.left >= left;
  };
};

function goTo(control: HTMLElement): void {
  // Others take its Enter for theirs where the Tab key doesn't lead.
  control.tabIndex = 0;
  control.focus();
}

/** Rows that aren't drawn yet leave a gap in the list, and nobody skips them. */
function hasGap(frame: Element, from: Element | null, to: Element | null): boolean {
  const isBefore = (first: Element, second: Element) =>
    (first.compareDocumentPosition(second) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0;
  return [...(frame.firstElementChild?.children ?? [])].some(
    (part) =>
      part.childElementCount === 0 &&
      part.clientHeight > 0 &&
      (!from || isBefore(from, part)) &&
      (!to || isBefore(part, to)),
  );
}

function goToEnd(frame: HTMLElement, key: 'Home' | 'End'): true {
  const isEnd = key === 'End';
  // The toolkit has put a `scrollTo` of its own there, which takes them the other way round.
  frame.scrollLeft = isEnd ? frame.scrollWidth : 0;
  frame.scrollTop = isEnd ? frame.scrollHeight : 0;
  const from = document.activeElement;
  const focusLast = (frames: number) => {
    // Nothing has the focus once a long list has left out the row that had it.
    if (![from, document.body].includes(document.activeElement)) return;
    const control = controlsIn(frame).at(isEnd ? -1 : 0);
    if (control && !(isEnd ? hasGap(frame, control, null) : hasGap(frame, null, control))) goTo(control);
    else if (frames > 0) requestAnimationFrame(() => focusLast(frames - 1));
  };
  focusLast(FRAMES_TO_DRAW);
  return true;
}

function goBeside(frame: Element, from: HTMLElement, controls: readonly HTMLElement[], key: string): boolean {
  const at = controls.indexOf(from);
  const way = key === 'ArrowRight' || key === 'ArrowDown' ? 1 : -1;
  let next: HTMLElement | undefined;
  if (key === 'ArrowRight' || key === 'ArrowLeft') next = controls[at + way];
  else if (key === 'ArrowDown' || key === 'ArrowUp') next = inNextRow(from, controls, way);
  if (!next || (way > 0 ? hasGap(frame, from, next) : hasGap(frame, next, from))) return false;
  goTo(next);
  return true;
}

/** Of the row below or above, the one that stands nearest to the same column. */
function inNextRow(
  from: HTMLElement,
  controls: readonly HTMLElement[],
  way: 1 | -1,
): HTMLElement | undefined {
  const here = from.getBoundingClientRect();
  let row: DOMRect | undefined;
  let next: HTMLElement | undefined;
  let nearest = Number.POSITIVE_INFINITY;
  for (let at = controls.indexOf(from) + way; controls[at]; at += way) {
    const control = controls[at]!;
    const place = control.getBoundingClientRect();
    const beyond = way > 0 ? place.top - here.top : here.bottom - place.bottom;
    if (beyond < here.height / 2) continue;
    row ??= place;
    if (place.top >= row.bottom || place.bottom <= row.top) break;
    const aside = Math.abs(place.left - here.left);
    if (aside < nearest) [next, nearest] = [control, aside];
  }
  return next;
}
