import type { ActiveTab } from '../../api/bills/tabsView';
import { isBillCheckPrinted } from '../../tables/states/tableStatus';

export const BILL_FILTERS = ['all', 'open', 'printed', 'long'] as const;
export type BillFilter = (typeof BILL_FILTERS)[number];

const LONG_MS = 60 * 60_000;

/** Which filter a bill is found by, beside "all". Age comes first: those are the ones to look after. */
export function billFilterOf(
  bill: Pick<ActiveTab, 'opened_at' | 'lines' | 'bill_check_printed_at'>,
  now: number,
): Exclude<BillFilter, 'all'> {
  if (now - Date.parse(bill.opened_at) > LONG_MS) return 'long';
  return isBillCheckPrinted(bill) ? 'printed' : 'open';
}
