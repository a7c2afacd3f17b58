import { createStore, useStore } from '../../platform/createStore';

/** A page that is open inside a view: a phone's header names it, and leads back from it. */
export interface SubPage {
  /** The view that it belongs to. */
  view: string;
  title: string;
  onBack: () => void;
}

const open = createStore<SubPage | null>(null);
export const setSubPage = (page: SubPage | null) => open.set(page);
export const useSubPage = () => useStore(open);
