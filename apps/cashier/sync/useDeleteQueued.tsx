import { useState } from 'react';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { cancelEntry } from '../api/outbox/queue/queue';
import { clearOwnQuarantine } from '../api/outbox/refused/quarantine';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { DeleteQueuedSheet } from './DeleteQueuedSheet';
import { type DeleteTarget, deleteOne, deleteTargetFor } from './deleteTarget';
import { type BoardLane, entriesOf } from './syncBoard';

const cancel = ({ clientEventId, kind }: OutboxEntry) => cancelEntry(clientEventId, { kind });

/** Asks before entries are deleted; `sheet` is to be drawn by whoever asks. */
export function useDeleteQueued(lanes: readonly BoardLane[], onDeleted: () => void) {
  const t = useT();
  const toast = useToast();
  const [target, setTarget] = useState<DeleteTarget | null>(null);

  async function remove(chosen: DeleteTarget) {
    const { kind, entries } = chosen;
    const n = await (kind === 'all' ? clearOwnQuarantine(entries) : deleteOne(chosen, cancel));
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
