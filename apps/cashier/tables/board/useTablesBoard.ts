import { type TableBooking, tableBookingsFrom } from '@meradin/domain/booking/holds';
import type { FloorTable } from '@meradin/wire/tables/tables';
import { useMemo } from 'react';
import { useActiveTabs } from '../../api/bills/tabs';
import type { ActiveTab } from '../../api/bills/tabsView';
import { useReservations, useWaitlist } from '../../api/booking/useGuestLists';
import { clockNow } from '../../api/http/serverClock';
import { isAway } from '../../bills/awayBills';
import { billsByTable, tabsByTable } from '../../bills/billsByTable';
import { useLoadView } from '../../kit/load/useLoadView';
import { useStore } from '../../platform/createStore';
import { compareTableCode } from '../areas/tableCodes';
import { notedBooking, seatedFromWait } from '../states/notedBooking';
import { type PickerStatus, resolvePickerTableStatus } from '../states/pickerStatus';
import { useTables } from '../useTables';
import { sharedBills } from './sharedBills';

export interface BoardTable {
  /** With the time and the name of whoever has reserved it, however that was written down. */
  table: FloorTable;
  /** Who has reserved it for now or soon, or sits there and has not ordered yet. */
  booking?: TableBooking;
  status: PickerStatus;
  /** Who came first stands first. */
  bills: readonly ActiveTab[];
}

/** Others are asked about first, also where nobody has wiped the table yet. */
export const isKept = ({ status, booking }: Pick<BoardTable, 'status' | 'booking'>): boolean =>
  status === 'booking' || (status === 'dirty' && isForNow(booking));

/** Whoever ate there plays by now, and others may have sat down. */
export const isLeft = ({ table, bills }: Pick<BoardTable, 'table' | 'bills'>): boolean =>
  bills.length > 0 && bills.every((bill) => bill.table_id === table.id && isAway(bill));

/** Who comes in an hour or two leaves room for others. */
const isForNow = (booking: TableBooking | undefined): boolean =>
  booking !== undefined && booking.state !== 'upcoming';

/** The tables of an outlet with who sits there. They are read anew with each `now`, should a signal get lost. */
export function useTablesBoard(outletId: string | undefined, now: number) {
  const { data, fetched, refresh } = useTables(outletId, now);
  const open = useActiveTabs(outletId);
  const reservations = useReservations(outletId, now);
  const waited = useWaitlist(outletId, now);
  const shared = useStore(sharedBills);
  const tables = useMemo(() => {
    const at = now || clockNow();
    const [billsAt, shownAt] = [billsByTable(open ?? []), tabsByTable(open ?? [])];
    const noted = (data ?? []).flatMap((table) => notedBooking(table) ?? []);
    const bookings = tableBookingsFrom(
      [...(reservations ?? []), ...noted, ...(waited ?? []).flatMap((entry) => seatedFromWait(entry) ?? [])],
      at,
    );
    return [...(data ?? [])].sort(compareTableCode).map((table): BoardTable => {
      const booking = bookings.get(table.id);
      const elsewhere = open?.find(({ id }) => id === shared[table.id]);
      return {
        table: withBooking(table, booking),
        booking,
        status: resolvePickerTableStatus(table, shownAt.get(table.id) ?? elsewhere, isForNow(booking)),
        bills: billsAt.get(table.id) ?? (elsewhere ? [elsewhere] : NO_BILLS),
      };
    });
  }, [data, open, reservations, waited, shared, now]);
  // Without the bills every table would look free.
  const isKnown = data !== null && open !== null;
  const state = useLoadView(fetched, isKnown, tables.length === 0);
  return { tables, state, savedAt: fetched.at, refresh };
}

const NO_BILLS: readonly ActiveTab[] = [];

/** The very record where nothing differs, so that only tables that change are drawn anew. */
function withBooking(table: FloorTable, booking: TableBooking | undefined): FloorTable {
  const reserved_at = booking?.reservedFor ?? null;
  const reserved_for_name = booking?.name ?? null;
  const isSame = table.reserved_at === reserved_at && table.reserved_for_name === reserved_for_name;
  return isSame ? table : { ...table, reserved_at, reserved_for_name };
}
