/*
 * Joins the goods, the outbox quarantine and the dismissed duplicates into one list of needs. The
 * quarantine is followed live; the dismissals are read on mount, on a change of shop, and after
 * each dismissal.
 */
import { useCallback, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { isEntryHeld } from '../../api/outbox/queue/guard';
import { getLists, subscribe } from '../../api/outbox/queue/lists';
import { dismissDuplicate, dismissedDuplicates, type RecordScope } from '../../api/titipan/notaRecords';
import type { Goods } from '../board/goods';
import { type Need, needsOf } from './needs';

const NONE: ReadonlySet<string> = new Set();
const refusedNow = () => getLists().quarantine;

export function useNeeds(
  goods: readonly Goods[] | null,
  { tenantId, outletId }: RecordScope,
): { needs: readonly Need[]; dismiss: (orderId: string) => Promise<void> } {
  const quarantine = useSyncExternalStore(subscribe, refusedNow, refusedNow);
  const [dismissed, setDismissed] = useState(NONE);
  // Depends on the two ids and not on their object, so a new object with the same ids starts no
  // new read. A failed read keeps the former set.
  const read = useCallback(
    () => dismissedDuplicates({ tenantId, outletId }).then(setDismissed, () => undefined),
    [tenantId, outletId],
  );
  useEffect(() => void read(), [read]);
  const needs = useMemo(
    () =>
      needsOf(
        goods ?? [],
        quarantine.filter((entry) => !isEntryHeld(entry)),
        dismissed,
      ),
    [goods, quarantine, dismissed],
  );
  const dismiss = async (orderId: string) => {
    // Written before it is read again, else the duplicate would still be there.
    await dismissDuplicate({ tenantId, outletId }, orderId);
    await read();
  };
  return { needs, dismiss };
}
