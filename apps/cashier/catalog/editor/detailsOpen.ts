import { createStore } from '../../platform/createStore';

/** Whoever comes to switch something on finds its details unfolded, in each item until the till starts anew. */
export const detailsOpen = createStore(false);
