import type { FloorTable } from '@meradin/wire/tables/tables';
import type { ActiveTab } from '../../api/bills/tabsView';
import { boardStatusLook, type StatusLook, tableStatusTone } from './statusLook';
import { resolveTableStatus, type TableStatus } from './tableStatus';

/** What a table shows where one is picked: also that it is out of order. */
export type PickerStatus = TableStatus | 'rusak';

/** Out of order, so nobody is seated there; guests who sit there already still order and pay. */
export const isRusakForNewOrder = (
  { maintenance_at }: Pick<FloorTable, 'maintenance_at'>,
  hasBill: boolean,
): boolean => Boolean(maintenance_at) && !hasBill;

export const resolvePickerTableStatus = (
  table: FloorTable,
  bill: ActiveTab | null | undefined,
  isBooked = false,
): PickerStatus =>
  isRusakForNewOrder(table, Boolean(bill)) ? 'rusak' : resolveTableStatus(table, bill, isBooked);

export const pickerStatusLook = (status: PickerStatus, isSeated: boolean, isDark: boolean): StatusLook =>
  status === 'rusak'
    ? { key: 'rental.state.rusak', tone: tableStatusTone('dirty', isDark) }
    : boardStatusLook(status, isSeated, isDark);

export const pickerTablePickable = (status: PickerStatus): boolean => status !== 'rusak';
