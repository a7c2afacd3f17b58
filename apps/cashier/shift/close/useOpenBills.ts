import { useCallback, useEffect, useState } from 'react';
import { type OpenBills, readOpenTabsForClose } from './openBills';

/** The outlet's open bills. They are asked for once, so that none comes or goes while someone decides on them. */
export function useOpenBills(outletId: string) {
  const [bills, setBills] = useState<OpenBills | null>(null);
  const reload = useCallback(
    () => void readOpenTabsForClose(outletId).then((read) => setBills(read)),
    [outletId],
  );
  useEffect(reload, [reload]);
  return { isLoading: bills === null, tabs: bills?.tabs ?? null, source: bills?.source ?? 'live', reload };
}
