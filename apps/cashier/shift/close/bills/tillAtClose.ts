import type { ActiveTab } from '../../../api/bills/tabsView';
import { createStore, useStore } from '../../../platform/createStore';

/** What leads from the close of a shift back to the till, which alone takes money. */
export interface TillRoads {
  pay: (bill: ActiveTab) => void;
  /** The orders that were put aside on this device. */
  showParked: () => void;
}
const roads = createStore<TillRoads | null>(null, 'device');

/** Null where no till stands behind it, as with yesterday's shift. */
export const useTillAtClose = (): TillRoads | null => useStore(roads);

/** Answers how the till stops offering them. */
export function offerTillAtClose(offered: TillRoads): () => void {
  roads.set(offered);
  return () => roads.set(null);
}
