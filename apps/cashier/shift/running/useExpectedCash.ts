import { useEffect, useState } from 'react';
import { fetchXReport } from '../../api/shift/shiftReports';

/** What the drawer of a running shift should hold; null for whoever counts it blind, and until it is known. */
export function useExpectedCash(shiftId: string | undefined, isBlind: boolean): number | null {
  const [known, setKnown] = useState<{ shiftId: string; cash: number } | null>(null);
  useEffect(() => {
    if (!shiftId || isBlind) return;
    fetchXReport(shiftId).then(
      ({ report, isCopy }) => !isCopy && setKnown({ shiftId, cash: report.expected_cash }),
      // The count goes on without it.
      () => undefined,
    );
  }, [shiftId, isBlind]);
  return !isBlind && known?.shiftId === shiftId ? (known?.cash ?? null) : null;
}
