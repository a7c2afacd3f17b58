import { announceRentalConfigChange } from '../api/rental/rentalConfigChange';
import { refreshTablesCache, setTableMaintenance } from '../api/tables/tables';
import { useAttempt } from '../kit/load/useAttempt';

/** Takes a unit out of use at once, with the reason where there is one; null when it works again. */
export function useOutOfOrder(outletId: string, tableId: string) {
  const { busy, problem, attempt } = useAttempt();
  const mark = (reason: string | null) =>
    attempt(async () => {
      await setTableMaintenance(tableId, reason);
      announceRentalConfigChange();
      await refreshTablesCache(outletId);
    });
  return { busy, failure: problem, mark };
}
