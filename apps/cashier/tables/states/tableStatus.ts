import type { FloorTable } from '@meradin/wire/tables/tables';
import type { ActiveTab } from '../../api/bills/tabsView';

/** What a table shows. "lama" is for screens that follow how long guests have been sitting there. */
export const TABLE_STATUSES = [
  'kosong',
  'terisi',
  'lama',
  'tunggu_bayar',
  'bon',
  'booking',
  'dirty',
] as const;
export type TableStatus = (typeof TABLE_STATUSES)[number];

type Bill = Pick<ActiveTab, 'status' | 'lines' | 'bill_check_printed_at'>;
type Table = Pick<FloorTable, 'cleaning_status'>;

/** Guests come first, then the cloth, then who has booked. `isHeld`: a reservation keeps the table free now. */
export function resolveTableStatus(
  table: Table,
  bill: Bill | null | undefined,
  isHeld: boolean,
): Exclude<TableStatus, 'lama'> {
  if (bill) {
    if (isBillCheckPrinted(bill)) return 'bon';
    return isEverythingSent(bill) ? 'tunggu_bayar' : 'terisi';
  }
  if (tableNeedsCleaning(table)) return 'dirty';
  return isHeld ? 'booking' : 'kosong';
}

export const tableNeedsCleaning = ({ cleaning_status }: Table): boolean => cleaning_status === 'dirty';

const activeLines = ({ lines }: Pick<Bill, 'lines'>) =>
  lines.filter(({ kitchen_state }) => kitchen_state !== 'cancelled');

export const tabHasActiveLines = (bill: Pick<Bill, 'lines'>): boolean => activeLines(bill).length > 0;

/** The guests were shown what they owe. A bill on which everything was cancelled asks for nothing. */
export const isBillCheckPrinted = (bill: Pick<Bill, 'lines' | 'bill_check_printed_at'>): boolean =>
  Boolean(bill.bill_check_printed_at) && tabHasActiveLines(bill);

/** A course that is held back is still to come, and who has paid a part goes on ordering. */
const isEverythingSent = (bill: Bill): boolean =>
  bill.status === 'open' &&
  tabHasActiveLines(bill) &&
  activeLines(bill).every(({ kitchen_state }) => kitchen_state !== 'held');

export const isOccupiedStatus = (status: TableStatus): boolean =>
  ['terisi', 'lama', 'tunggu_bayar', 'bon'].includes(status);

/** Guests who booked and sit there already are guests, also before they order. */
export const countedStatus = (status: TableStatus, isSeated: boolean): TableStatus =>
  status === 'booking' && isSeated ? 'terisi' : status;
