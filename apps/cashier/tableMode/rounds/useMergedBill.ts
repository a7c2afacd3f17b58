import { useEffect, useRef } from 'react';
import { fetchBillOfGuests, findActiveTab } from '../../api/bills/tabsCache';
import type { ActiveTab } from '../../api/bills/tabsView';
import { changeRun, type TableRun } from '../run';

/** Takes the run along to the table where the guests' bill is by now: once it is paid, nothing else tells where they sit. */
export function followBill({ since, table }: TableRun, { table_id, table_code }: ActiveTab): void {
  if (!table_id || !table_code || table.id === table_id) return;
  changeRun(since, (now) => ({ ...now, table: { id: table_id, code: table_code } }));
}

/**
 * The same when their bill is moved, or put together with another. A paid one is left to the next order.
 */
export function useMergedBill(run: TableRun, bills: readonly ActiveTab[] | null): void {
  const { billId, since } = run;
  const wasOpen = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the bills say when to look
  useEffect(() => {
    const open = billId === null ? null : findActiveTab(billId);
    const isOpen = open !== null;
    if (open) followBill(run, open);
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
