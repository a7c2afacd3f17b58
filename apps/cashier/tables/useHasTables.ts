import { useSyncExternalStore } from 'react';
import { peekCachedTables, subscribeTablesCache } from '../api/tables/tables';

/** Whether guests sit at tables here, as far as the device knows. */
export function useHasTables(outletId: string | undefined): boolean {
  const read = () => outletId !== undefined && (peekCachedTables(outletId)?.length ?? 0) > 0;
  return useSyncExternalStore(subscribeTablesCache, read);
}
