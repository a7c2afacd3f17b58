import { type KeyboardEvent, useCallback, useEffect, useState } from 'react';

/** What the block needs of the page. */
export interface PageDoc {
  body: HTMLElement;
  activeElement: () => Element | null;
  /** Calls back when children are added to the body; returns the function that ends it. */
  observe: (onAdded: () => void) => () => void;
}

export const browserDoc = (): PageDoc => ({
  body: document.body,
  activeElement: () => document.activeElement,
  observe(onAdded) {
    const observer = new MutationObserver(onAdded);
    observer.observe(document.body, { childList: true });
    return () => observer.disconnect();
  },
});

/** Puts everything but the card out of reach of pointer, keyboard and screen readers. Returns the way back. */
export function inertBehind(card: HTMLElement, page: PageDoc): () => void {
  const marked = new Set<HTMLElement>();
  const focused = page.activeElement();
  const mark = () => {
    for (const child of page.body.children) {
      if (!(child instanceof HTMLElement) || child.contains(card) || child.inert) continue;
      child.inert = true;
      marked.add(child);
    }
  };
  mark();
  const stopObserving = page.observe(mark);
  return () => {
    stopObserving();
    for (const child of marked) child.inert = false;
    if (focused instanceof HTMLElement && page.body.contains(focused)) focused.focus();
  };
}

const PRESSABLE = '[role="button"]:not([aria-disabled="true"]):not([disabled]), button:not([disabled])';

/** Moves the focus round the card instead of out of it. */
function keepFocusIn(card: HTMLElement, event: KeyboardEvent) {
  if (event.key !== 'Tab') return;
  const stops = [...card.querySelectorAll<HTMLElement>(PRESSABLE)];
  if (stops.length === 0) return;
  event.preventDefault();
  const at = stops.indexOf(document.activeElement as HTMLElement);
  const next = event.shiftKey ? (at <= 0 ? stops.length - 1 : at - 1) : (at + 1) % stops.length;
  stops[next]!.focus();
}

/** For a card that covers the page: blocks what is behind it for as long as the card is drawn. */
export function useBlockBehind() {
  const [card, setCard] = useState<HTMLElement | null>(null);
  useEffect(() => (card ? inertBehind(card, browserDoc()) : undefined), [card]);
  const onKeyDown = useCallback(
    (event: KeyboardEvent) => {
      if (card) keepFocusIn(card, event);
    },
    [card],
  );
  return { setCard, onKeyDown };
}
