import { useCallback, useEffect, useState } from 'react';
import { fetchPayableBills, type PayableBill, peekPayableBills } from '../../../api/stock/payableBills';
import { onCatalogStreamSignal } from '../../../api/stream/streamSignals';

/** The bills of suppliers that can be paid, as they were known and then as they are, and how to ask for them again. */
export function usePayableBills(isWanted: boolean) {
  const [bills, setBills] = useState<readonly PayableBill[]>(() => (isWanted && peekPayableBills()) || []);
  const read = useCallback(() => fetchPayableBills().then(setBills), []);
  useEffect(() => {
    if (!isWanted) return;
    void read();
    // Another till may have paid one.
    return onCatalogStreamSignal('drawer_changed', () => void read());
  }, [isWanted, read]);
  return [bills, read] as const;
}
