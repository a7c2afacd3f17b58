import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { ItemChoice } from '../cart/newLine';
import { createStore } from '../platform/createStore';

/** Takes somebody, known or not, to the till to use what they have paid ahead. The screens fill it in. */
export const roadToTill = createStore<
  | ((
      person: { customerId: string | null; name: string; phone?: string | null | undefined },
      item: CatalogItem,
      choice?: ItemChoice,
    ) => void)
  | null
>(null, 'device');
