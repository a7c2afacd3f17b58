import type { ActiveTab } from '../../api/bills/tabsView';
import { createStore, useStore } from '../../platform/createStore';

type Pay = (bill: ActiveTab) => void;
const road = createStore<{ pay: Pay } | null>(null);

/** From the list of open bills to their payment; null where no till stands behind it, as with yesterday's shift. */
export const usePayAtClose = (): Pay | undefined => useStore(road)?.pay;

/** The till takes the money of a bill. Answers how it stops offering that. */
export function offerPayAtClose(pay: Pay): () => void {
  road.set({ pay });
  return () => road.set(null);
}
