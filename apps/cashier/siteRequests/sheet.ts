import { createStore, useStore } from '../platform/createStore';

/** Outlives the shells, which change when a tablet turns. */
const isOpen = createStore(false);
export const useIsSiteSheetOpen = () => useStore(isOpen);
export const openSiteRequestsSheet = () => isOpen.set(true);
export const closeSiteRequestsSheet = () => isOpen.set(false);
