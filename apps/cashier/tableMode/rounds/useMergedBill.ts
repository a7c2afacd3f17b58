import { useEffect, useRef } from 'react';
import { fetchBillOfGuests, findActiveTab } from '../../api/bills/tabsCache';
import type { ActiveTab } from '../../api/bills/tabsView';
import { changeRun, type TableRun } from '../run';

/** Takes the run along when the guests' bill is put together with another. A paid one is left to the next order. */
export function useMergedBill({ billId, since }: TableRun, bills: readonly ActiveTab[] | null): void {
  const wasOpen = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the bills say when to look
  useEffect(() => {
    const isOpen = billId !== null && findActiveTab(billId) !== null;
    if (billId && wasOpen.current && !isOpen) {
      const follow = async () => {
        const next = await fetchBillOfGuests(billId);
        if (next) changeRun(since, (run) => (run.billId === billId ? { ...run, billId: next.id } : run));
      };
      // The next order finds it, too.
      follow().catch(() => undefined);
    }
    wasOpen.current = isOpen;
  }, [bills, billId, since]);
}
