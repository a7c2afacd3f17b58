import type { CatalogItem } from '@meradin/wire/catalog/items';
import { createStore } from '../platform/createStore';
import type { OpenBill, Payer } from './payerBills';

/** Takes somebody to the till with the months that they pay. The screens fill it in. */
export const payRoad = createStore<
  ((payer: Pick<Payer, 'id' | 'name'>, bills: readonly OpenBill[], also?: CatalogItem) => void) | null
>(null, 'device');

/** Whose bills are shown next: another screen has led there. */
export const requestedPayer = createStore<string | null>(null);
