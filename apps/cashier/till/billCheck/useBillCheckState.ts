import { useSyncExternalStore } from 'react';
import { findActiveTab, subscribeActiveTabs } from '../../api/bills/tabsCache';
import type { ActiveTab } from '../../api/bills/tabsView';

export interface BillCheckState {
  /** When the guests were given their bill. */
  printedAt: string;
  /** They would be asked for something else now. */
  isOutdated: boolean;
}

export function billCheckState(
  tab: Pick<ActiveTab, 'bill_check_printed_at' | 'bill_check_total_minor'> | null,
  total: number,
): BillCheckState | null {
  const printedAt = tab?.bill_check_printed_at;
  return printedAt ? { printedAt, isOutdated: tab.bill_check_total_minor !== total } : null;
}

/** Null as long as nothing was printed for the bill. */
export function useBillCheckState(orderId: string | null, total: number): BillCheckState | null {
  const read = () => (orderId ? findActiveTab(orderId) : null);
  return billCheckState(useSyncExternalStore(subscribeActiveTabs, read), total);
}
