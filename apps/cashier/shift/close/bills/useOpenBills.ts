import { useCallback, useEffect, useState } from 'react';
import { type OpenBills, readOpenTabsForClose } from './openBills';

/** The outlet's open bills. The server is asked once, so that none comes or goes while someone decides on them. */
export function useOpenBills(outletId: string) {
  const [bills, setBills] = useState<OpenBills | null>(null);
  const reload = useCallback(() => void readOpenTabsForClose(outletId, setBills), [outletId]);
  useEffect(reload, [reload]);
  return { isLoading: bills === null, tabs: bills?.tabs ?? null, source: bills?.source ?? 'live', reload };
}
