import { createStore } from '../../platform/createStore';

/** The cart that was paid last, and what its guest gets back. It stays on the screen until the cashier goes on. */
export const paidCart = createStore<{ epoch: number; change: number } | null>(null);
