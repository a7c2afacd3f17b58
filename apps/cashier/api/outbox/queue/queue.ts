import { refuseHeldWrite } from '../../http/heldWrites';
import { listsSaved } from '../../storage/fastStorage';
import { printOwedCancelSlip } from '../cancelSlip';
import { removeGoneFiles } from '../files/attachedFiles';
import { wasAcked } from '../ids/memos';
import { stitchPlaceholder } from '../ids/serverIds';
import { betweenDrains, whileCancelling } from '../running';
import { admitted } from './admission';
import type { NewOutboxEntry, OutboxEntry, OutboxEntryKind } from './entry';
import { subjectOf } from './kinds';
import { addToQueue, editLists, loadLists } from './lists';
import { removeEntries } from './removal';
import { sealCredentials } from './seal';
import { entryKey } from './storedEntries';
import { sendUndoable } from './undoable';

/**
 * Takes over a write. Resolves once the next start would find it; when the device can't keep it, rejects and has
 * not queued it, so that the cashier is told. A write that is queued already counts as taken over.
 */
export async function enqueue(
  write: NewOutboxEntry,
  /** The device has it on a record, which goes only after this is saved: nobody has to wait for the disk again. */
  { isKept = false } = {},
): Promise<void> {
  refuseHeldWrite();
  const sealed = await sealCredentials(write);
  const isNew = admit(sealed);
  if (isKept || (await listsSaved())) return;
  // What a drain has sent meanwhile has reached the server, which is safer still: it must not be rung up again.
  if (isNew && (await betweenDrains(() => wasSent(sealed)))) return;
  throw new Error('outbox: the device could not save the write');
}

/** Takes the write back, unless the server has it. */
const wasSent = (write: NewOutboxEntry): boolean =>
  removeEntries(({ queue }) => queue.filter(isSame(write))).length === 0 || wasAcked(write.clientEventId);

const isSame = (write: Pick<OutboxEntry, 'kind' | 'clientEventId'>) => {
  const key = entryKey(write);
  return (entry: OutboxEntry) => entryKey(entry) === key;
};

function admit(write: NewOutboxEntry): boolean {
  const lists = loadLists();
  const queued = lists.queue.find(({ clientEventId }) => clientEventId === write.clientEventId);
  if (queued) {
    // Two writes of one id could not be told apart when the server has taken the first.
    if (queued.kind !== write.kind) throw new Error(`outbox: ${write.clientEventId} names another write`);
    void removeGoneFiles([write as OutboxEntry], [queued]);
    return false;
  }
  const entry = admitted(printOwedCancelSlip(write), lists);
  const subject = subjectOf(entry);
  // Whoever goes on with the same thing has no second thoughts about what came before.
  if (subject) sendUndoable((other) => subjectOf(other) === subject);
  if (lists.quarantine.some(isSame(entry))) {
    // Tried once more by hand: the refused copy has had its day.
    editLists(({ queue, quarantine }) => ({
      queue: [...queue, entry],
      quarantine: quarantine.filter((other) => !isSame(entry)(other)),
    }));
  } else {
    addToQueue(entry);
  }
  return true;
}

interface CancelOptions {
  kind?: OutboxEntryKind;
  /** The late answer to a write that was queued: the id that the server gave to what it made. */
  stitchPlaceholder?: { from: string; to: string };
}

/** Takes back a queued write, else a refused one. False when it is in neither list, having been sent. */
export function cancelEntry(clientEventId: string, options: CancelOptions = {}): Promise<boolean> {
  const { kind, stitchPlaceholder: stitch } = options;
  const isMeant = (entry: OutboxEntry) =>
    entry.clientEventId === clientEventId && (!kind || entry.kind === kind);
  return whileCancelling(isMeant, () =>
    betweenDrains(() => {
      // First, so that no power cut leaves later writes with an id that nothing will ever replace.
      if (stitch) stitchPlaceholder(stitch.from, stitch.to);
      const found = removeEntries(({ queue, quarantine }) =>
        [queue.find(isMeant) ?? quarantine.find(isMeant)].filter((entry) => entry !== undefined),
      );
      return found.length > 0;
    }),
  );
}
