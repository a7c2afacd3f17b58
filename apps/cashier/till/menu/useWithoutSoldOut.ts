/*
 * Filters the products of the menu by stock, but only while the device's setting is on; otherwise
 * the same array comes back untouched.
 */
import { hiddenAsSoldOut, stockNotCounted } from '@meradin/domain/stock/tileStock';
import { useMemo } from 'react';
import { freeStock } from '../../api/stock/stockMap';
import type { CatalogProduct } from '../../catalog/catalogProduct';
import { useHideSoldOut } from './tilePrefs';
import { useKnownStock } from './useStock';

/** Leaves out what surely has run out, where this device is told to. */
export function useWithoutSoldOut(products: readonly CatalogProduct[]): readonly CatalogProduct[] {
  const [hideSoldOut] = useHideSoldOut();
  // With the setting off this yields one constant empty map, so stock news causes no render here.
  const stock = useKnownStock(hideSoldOut);
  return useMemo(() => {
    if (!hideSoldOut) return products;
    return products.filter(({ id, isInventoryTracked: tracked }) => {
      const left = freeStock(id, stock.get(id));
      const about = { tracked, hideSoldOut, neverCounted: stockNotCounted(left) };
      // A product without a stock figure stays.
      return !left || !hiddenAsSoldOut({ ...about, qty: left.quantity });
    });
  }, [products, hideSoldOut, stock]);
}
