/*
 * Picks the outlet's tables that the cached rental config rents out, has their tiles read and
 * gives back the codes of those with a row in the group 'now'. Until there is a config no table
 * counts as rented, so the list is empty.
 */
import { useMemo, useSyncExternalStore } from 'react';
import { peekCachedRentalConfig, subscribeRentalConfigCache } from '../../api/rental/rentalConfig';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { useTablesBoard } from '../../tables/board/useTablesBoard';
import { perluTindakan } from './perluTindakan';
import { useRentalTiles } from './useRentalTiles';

/** The names of units whose guests are over their time, or have left without paying. */
export function useUnitsInNeed(outletId: string): readonly string[] {
  const config = useSyncExternalStore(subscribeRentalConfigCache, peekCachedRentalConfig);
  const { tables } = useTablesBoard(outletId, useMinuteNow(true));
  const units = useMemo(() => {
    const rented = new Set(config?.units.map(({ table_id }) => table_id));
    return tables.flatMap(({ table }) => (rented.has(table.id) ? table : []));
  }, [config, tables]);
  const { rows } = perluTindakan(useRentalTiles(outletId, config ?? null, units));
  const codes = new Map(units.map(({ id, code }) => [id, code]));
  // A unit with several such rows is named once, and a row whose table isn't among the units is
  // dropped.
  return [...new Set(rows.flatMap((row) => (row.group === 'now' ? (codes.get(row.tableId) ?? []) : [])))];
}
