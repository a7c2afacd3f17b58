/*
 * Asks before outbox entries are deleted and carries out the answer. askOne or askRejected sets
 * the target, which the sheet shows; confirming runs remove, which deletes, records the nota
 * numbers that went, closes the sheet, tells the caller and shows a toast.
 */
import { useState } from 'react';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { cancelEntry } from '../api/outbox/queue/queue';
import { clearOwnQuarantine } from '../api/outbox/refused/quarantine';
import { getActiveTenant } from '../api/storage/activeTenant';
import { recordNota } from '../api/titipan/notaRecords';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { DeleteQueuedSheet } from './DeleteQueuedSheet';
import { type DeleteTarget, deleteOne, deleteTargetFor } from './deleteTarget';
import { type BoardLane, entriesOf } from './syncBoard';

const cancel = ({ clientEventId, kind }: OutboxEntry) => cancelEntry(clientEventId, { kind });

/** A customer holds the paper: nobody else may get the same number. */
async function keepNotasOf(entries: readonly OutboxEntry[]): Promise<void> {
  const tenantId = getActiveTenant();
  for (const entry of entries) {
    // Only an openTab entry with a titipan body and a nota number has a number to keep, and the
    // record is filed under the tenant, so without one nothing is written.
    if (entry.kind !== 'openTab' || !entry.body.titipan || !entry.notaNumber || !tenantId) continue;
    const record = { kind: 'deleted', notaNumber: entry.notaNumber, at: new Date().toISOString() } as const;
    await recordNota({ tenantId, outletId: entry.body.outlet_id }, record);
  }
}

/** Asks before entries are deleted; `sheet` is to be drawn by whoever asks. */
export function useDeleteQueued(lanes: readonly BoardLane[], onDeleted: () => void) {
  const t = useT();
  const toast = useToast();
  const [target, setTarget] = useState<DeleteTarget | null>(null);

  async function remove(chosen: DeleteTarget) {
    const { kind, entries } = chosen;
    // A result of 0 means that nothing was deleted: no nota is recorded as deleted, and the toast
    // says that the entry was sent already. If this or the recording throws, the target stays set,
    // so the sheet stays open.
    const n = await (kind === 'all' ? clearOwnQuarantine(entries) : deleteOne(chosen, cancel));
    if (n > 0) await keepNotasOf(entries);
    setTarget(null);
    onDeleted();
    toast.show(n > 0 ? t('sync.delete.doneTpl', { n }) : t('sync.delete.wasSent'));
  }

  return {
    askOne: (entry: OutboxEntry) => setTarget(deleteTargetFor(entry, entriesOf(lanes))),
    askRejected: () =>
      setTarget({ kind: 'all', entries: entriesOf(lanes.filter(({ id }) => id === 'rejected')) }),
    sheet: <DeleteQueuedSheet target={target} onCancel={() => setTarget(null)} onConfirmed={remove} />,
  };
}
