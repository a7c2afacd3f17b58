import { createStore, useStore } from '../platform/createStore';

/** Outlives the shells, which change when a tablet turns. */
const isOpen = createStore(false);
export const useIsSiteSheetOpen = () => useStore(isOpen);
export const openSiteRequestsSheet = () => isOpen.set(true);
/** Whether the till says by itself, all the time, who waits for an answer. */
export const isBannerShown = createStore(false, 'device');

export const closeSiteRequestsSheet = () => isOpen.set(false);
