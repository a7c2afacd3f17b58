import type { CatalogItem } from '@meradin/wire/items';
import type { CatalogProduct } from '../catalog/catalogProduct';
import type { OrderType } from '../order/orderType';
import { createStore, useStore } from '../platform/createStore';
import type { DueBill } from './pay/dueBill';

/** The sheet that lies over the till, with what it is about. */
export type TillSheet =
  /**
   * The table, the name that is called out, or who drives. `waiting` was tapped before there was a table, and is
   * added as soon as it needs none.
   */
  | { kind: 'place'; waiting?: CatalogProduct }
  | { kind: 'pay'; bill: DueBill }
  | { kind: 'member' }
  | { kind: 'discount' }
  | { kind: 'breakdown' }
  | { kind: 'parked' }
  | { kind: 'switchType'; to: OrderType }
  | { kind: 'item' | 'weight' | 'size'; item: CatalogItem; name: string }
  | { kind: 'line'; lineId: string };

const sheet = createStore<TillSheet | null>(null);

export const openSheet = (next: TillSheet) => sheet.set(next);
export const closeSheet = () => sheet.set(null);
export const useOpenSheet = () => useStore(sheet);
