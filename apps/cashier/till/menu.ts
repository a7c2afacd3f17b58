import { createStore, useStore } from '../platform/createStore';

/** One tile of the grid. */
export interface MenuProduct {
  id: string;
  name: string;
  /** All its names, in lower case. */
  searchText: string;
  price: number;
  /** Tints of the ground behind its picture. */
  a: string;
  b: string;
  kind?: string;
  imageThumbUrl?: string;
  imageUrl?: string;
  sku?: string;
  barcode?: string;
  signature?: boolean;
  tempOutUntil?: string;
  isInventoryTracked?: boolean;
}

export interface Menu {
  products: readonly MenuProduct[];
  /** Labels of the chips; the first stands for everything. */
  cats: readonly string[];
  categoryById: ReadonlyMap<string, string>;
}

const menu = createStore<Menu>({ products: [], cats: [], categoryById: new Map() });
export const setMenu = menu.set;
export const useMenu = () => useStore(menu);
