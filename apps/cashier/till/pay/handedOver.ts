import { createStore } from '../../platform/createStore';

/** What the guest has handed over of an order while the payment goes on, one way after the other. */
export const handedOver = createStore<{ epoch: number; amount: number } | null>(null);
