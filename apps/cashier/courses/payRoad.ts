import { createStore } from '../platform/createStore';
import type { OpenBill, Payer } from './payerBills';

/** Takes somebody to the till with the months that they pay. The screens fill it in. */
export const payRoad = createStore<((payer: Payer, bills: readonly OpenBill[]) => void) | null>(null);
