import { type RefObject, useEffect } from 'react';

const CONTROLS = 'button:not([aria-disabled]), [role="button"]:not([aria-disabled])';
/** What lies far from the window is drawn once the list has got there. */
const FRAMES_TO_DRAW = 60;

/**
 * The Tab key stops once at a list, where it was left; the arrow keys, Home and End move among its controls. These
 * stay as they are drawn: which of them the Tab key may reach is settled when it is pressed.
 */
export function useArrowKeys(list: RefObject<{ getScrollableNode: () => unknown } | null>): void {
  useEffect(() => {
    let left: Element | undefined;
    const listen = (event: KeyboardEvent) => {
      const frame = list.current?.getScrollableNode() as HTMLElement | null | undefined;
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
            : goBeside(focused, controls, event.key);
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

function goToEnd(frame: HTMLElement, key: 'Home' | 'End'): true {
  const isEnd = key === 'End';
  frame.scrollTo(isEnd ? frame.scrollWidth : 0, isEnd ? frame.scrollHeight : 0);
  const from = document.activeElement;
  const focusLast = (frames: number) => {
    if (document.activeElement !== from) return;
    const control = controlsIn(frame).at(isEnd ? -1 : 0);
    const edge = frame.firstElementChild?.[isEnd ? 'lastElementChild' : 'firstElementChild'];
    if (control && edge?.contains(control)) goTo(control);
    else if (frames > 0) requestAnimationFrame(() => focusLast(frames - 1));
  };
  focusLast(FRAMES_TO_DRAW);
  return true;
}

function goBeside(from: HTMLElement, controls: readonly HTMLElement[], key: string): boolean {
  const at = controls.indexOf(from);
  const here = from.getBoundingClientRect();
  /** Rows that aren't drawn yet leave a gap, and nobody skips them. */
  const isNear = (place: DOMRect) => Math.abs(place.top - here.top) < 2 * here.height;
  let next: HTMLElement | undefined;
  if (key === 'ArrowRight' || key === 'ArrowLeft') {
    next = controls[key === 'ArrowRight' ? at + 1 : at - 1];
  } else if (key === 'ArrowDown' || key === 'ArrowUp') {
    const way = key === 'ArrowDown' ? 1 : -1;
    let nearest = Number.POSITIVE_INFINITY;
    for (const control of controls) {
      const place = control.getBoundingClientRect();
      const aside = Math.abs(place.left - here.left);
      if (way * (place.top - here.top) < here.height / 2 || !isNear(place) || aside >= nearest) continue;
      [next, nearest] = [control, aside];
    }
  }
  if (!next || !isNear(next.getBoundingClientRect())) return false;
  goTo(next);
  return true;
}
