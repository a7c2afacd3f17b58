import { createStore } from '../../platform/createStore';

/** The epoch of the cart that was paid last. */
export const paidCart = createStore<number | null>(null);
