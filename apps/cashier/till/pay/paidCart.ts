import { createStore } from '../../platform/createStore';

/** The epoch of the cart that was paid last. It stays on the screen until the cashier goes on. */
export const paidCart = createStore<number | null>(null);
