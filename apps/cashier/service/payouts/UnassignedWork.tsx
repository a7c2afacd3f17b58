/*
 * Reads the day's totals of lines that name nobody and hands them to a note, once at the start and
 * again when the outlet's orders change. Without the sales report permission nothing is requested,
 * and the note gets zero lines and a zero total.
 */
import { useEffect, useState } from 'react';
import { fetchStaffSummaryTotals } from '../../api/service/commission';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { useCan } from '../../session/permissions/useCan';
import { UnassignedNote } from '../../shift/staff/UnassignedNote';

/** Work that nobody is named on earns nobody anything: it leads to those sales. */
export function UnassignedWork({ outletId, today }: { outletId: string; today: string }) {
  const maySee = useCan('report.sales.view');
  const [work, setWork] = useState({ lines: 0, total: 0 });
  useEffect(() => {
    if (!maySee || !outletId) return;
    // A failed read is swallowed, so the note keeps the totals it had.
    const read = () =>
      void fetchStaffSummaryTotals(outletId, today, today).then(
        ({ unassigned }) => setWork(unassigned),
        () => undefined,
      );
    read();
    // What this returns ends the subscription, so a change of outlet or day does not leave the old
    // one reading.
    return onOrderStreamSignal((of, signal) => {
      if (of === outletId && (signal.kind === 'antrian_changed' || signal.isBack)) read();
    });
  }, [outletId, today, maySee]);
  return <UnassignedNote work={work} />;
}
