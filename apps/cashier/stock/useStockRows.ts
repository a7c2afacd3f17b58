import { useMemo } from 'react';
import { catalogLists } from '../catalog/catalogStore';
import { useCatalog } from '../catalog/useCatalog';
import { useLocale } from '../i18n/I18nProvider';
import { useStore } from '../platform/createStore';
import { useStock } from '../till/menu/useStock';
import { type StockRow, sortedByName, stockRows } from './stockRows';

/** Everything that is counted, and keeps it fresh. */
export function useStockRows(): StockRow[] {
  // Keeps the lists fresh.
  const { items } = useCatalog();
  const lists = useStore(catalogLists);
  const locale = useLocale();
  const stock = useStock();
  const byName = useMemo(() => sortedByName(lists?.items ?? items, locale), [lists, items, locale]);
  return useMemo(() => stockRows(byName, stock, locale), [byName, stock, locale]);
}

/** The same by the id of each size. */
export function useRowsBySize(): ReadonlyMap<string, StockRow> {
  const rows = useStockRows();
  return useMemo(
    () => new Map(rows.flatMap((row) => row.sizes.map(({ variantId }) => [variantId, row]))),
    [rows],
  );
}
