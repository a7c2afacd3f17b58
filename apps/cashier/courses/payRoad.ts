import type { CatalogItem } from '@meradin/wire/catalog/items';
import { createStore } from '../platform/createStore';
import type { OpenBill, Payer } from './payerBills';

/**
 * Takes somebody to the till with the months that they pay. Where a child of theirs was just enrolled, with what they have
 * there already. Answers whether another order was put aside for it. The screens fill it in.
 */
export const payRoad = createStore<
  | ((
      payer: Pick<Payer, 'id' | 'name'>,
      bills: readonly OpenBill[],
      enrolled?: { registration: CatalogItem | undefined },
    ) => boolean)
  | null
>(null, 'device');

/** Whose bills are shown next: another screen has led there. */
export const requestedPayer = createStore<string | null>(null);
