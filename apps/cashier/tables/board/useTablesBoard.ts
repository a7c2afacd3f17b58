import type { FloorTable } from '@meradin/wire/tables/tables';
import { useMemo } from 'react';
import { useActiveTabs } from '../../api/bills/tabs';
import type { ActiveTab } from '../../api/bills/tabsView';
import { clockNow } from '../../api/http/serverClock';
import { billsByTable, tabsByTable } from '../../bills/billsByTable';
import { useLoadView } from '../../kit/load/useLoadView';
import { compareTableCode } from '../areas/tableCodes';
import { isKeptByNote } from '../states/notedBooking';
import { type PickerStatus, resolvePickerTableStatus } from '../states/pickerStatus';
import { useTables } from '../useTables';

export interface BoardTable {
  table: FloorTable;
  status: PickerStatus;
  /** Who came first stands first. */
  bills: readonly ActiveTab[];
}

/** The tables of an outlet with who sits there. They are read anew with each `now`, should a signal get lost. */
export function useTablesBoard(outletId: string | undefined, now: number) {
  const { data, fetched, refresh } = useTables(outletId, now);
  const open = useActiveTabs(outletId);
  const tables = useMemo(() => {
    const at = now || clockNow();
    const [billsAt, shownAt] = [billsByTable(open ?? []), tabsByTable(open ?? [])];
    return [...(data ?? [])].sort(compareTableCode).map(
      (table): BoardTable => ({
        table,
        status: resolvePickerTableStatus(table, shownAt.get(table.id), isKeptByNote(table, at)),
        bills: billsAt.get(table.id) ?? NO_BILLS,
      }),
    );
  }, [data, open, now]);
  // Without the bills every table would look free.
  const isKnown = data !== null && open !== null;
  const state = useLoadView(fetched, isKnown, tables.length === 0);
  return { tables, state, savedAt: fetched.at, refresh };
}

const NO_BILLS: readonly ActiveTab[] = [];
