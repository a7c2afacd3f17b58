import type { CatalogItem } from '@meradin/wire/catalog/items';
import { createStore } from '../../platform/createStore';

/** Takes somebody to the till, with what they want to buy. The screens fill it in. */
export const sellRoad = createStore<
  ((person: { customerId: string; name: string }, item?: CatalogItem) => void) | null
>(null, 'device');
