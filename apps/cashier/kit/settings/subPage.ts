import { useEffect, useEffectEvent } from 'react';
import { createStore, useStore } from '../../platform/createStore';

/** A page that is open inside a view: a phone's header names it, and leads back from it. */
export interface SubPage {
  /** The view that it belongs to. */
  view: string;
  /** Without one, the page has a head of its own. */
  title?: string;
  onBack: () => void;
}

const open = createStore<SubPage | null>(null);
export const setSubPage = (page: SubPage | null) => open.set(page);
export const useSubPage = () => useStore(open);

/** For a page whose own head leads back: the phone's back button goes the same way. */
export function useWayBack(view: string, onBack: () => void, isOpen = true): void {
  const goBack = useEffectEvent(onBack);
  useEffect(() => {
    if (!isOpen) return;
    setSubPage({ view, onBack: () => goBack() });
    return () => setSubPage(null);
  }, [view, isOpen]);
}
