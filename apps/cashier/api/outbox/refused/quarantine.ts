import { clockNow } from '../../http/serverClock';
import { billRefOf } from '../ids/customerRefs';
import type { OutboxEntry, OutboxEntryKind } from '../queue/entry';
import { isEntryHeld } from '../queue/guard';
import { isDeviceRevokedEntry, isTooLate } from '../queue/kinds';
import { editLists, type Lists, loadLists } from '../queue/lists';
import { removeEntries } from '../queue/removal';
import { entryKey } from '../queue/storedEntries';
import { betweenDrains } from '../running';

/** The entry as it stands in the quarantine. */
export const parked = (entry: OutboxEntry, error: string): OutboxEntry => ({
  ...entry,
  lastError: error,
  parkedAt: new Date(clockNow()).toISOString(),
});

/** The entry as if it had never been refused; its number puts it into its old place. */
function unparked(entry: OutboxEntry): OutboxEntry {
  const { lastError: _error, parkedAt: _time, ...waiting } = entry;
  return withoutBackoff(waiting as OutboxEntry);
}

/** Pictures that have failed before are due again. */
export function withoutBackoff(entry: OutboxEntry): OutboxEntry {
  if (entry.kind !== 'receiptPhoto' && entry.kind !== 'attendancePunch') return entry;
  const { attempts, nextAttemptAt, ...due } = entry;
  return attempts === undefined && nextAttemptAt === undefined ? entry : due;
}

/** Puts refused entries back into the queue, where pictures are then tried at once too. */
export function withRequeued(
  { queue, quarantine }: Lists,
  chosen: readonly OutboxEntry[],
): { lists: Lists; count: number } {
  const queuedKinds = new Map(queue.map((entry) => [entry.clientEventId, entry.kind]));
  const leaving = new Set<OutboxEntry>();
  const back: OutboxEntry[] = [];
  for (const entry of chosen) {
    const queuedKind = queuedKinds.get(entry.clientEventId);
    // Another write that goes by the same id: this one waits until that one is gone.
    if (queuedKind && queuedKind !== entry.kind) continue;
    leaving.add(entry);
    if (queuedKind) continue;
    queuedKinds.set(entry.clientEventId, entry.kind);
    back.push(unparked(entry));
  }
  return {
    count: back.length,
    lists: {
      queue: [...queue.map(withoutBackoff), ...back],
      quarantine: quarantine.filter((entry) => !leaving.has(entry)),
    },
  };
}

/** Answers how many entries will be sent once more. */
function requeue(choose: (quarantine: readonly OutboxEntry[]) => readonly OutboxEntry[]): Promise<number> {
  return betweenDrains(() => {
    let count = 0;
    editLists((present) => {
      const after = withRequeued(present, choose(present.quarantine));
      count = after.count;
      return after.lists;
    });
    return count;
  });
}

export async function requeueQuarantine(
  clientEventId: string,
  { kind, own = false }: { kind?: OutboxEntryKind; own?: boolean } = {},
): Promise<boolean> {
  const isMeant = (entry: OutboxEntry) =>
    entry.clientEventId === clientEventId && (!kind || entry.kind === kind) && !(own && isEntryHeld(entry));
  return (await requeue((quarantine) => quarantine.filter(isMeant).slice(0, 1))) > 0;
}

export const requeueOwnQuarantine = (clientEventId: string) =>
  requeueQuarantine(clientEventId, { own: true });

export const requeueAllQuarantine = () => requeue((quarantine) => quarantine);

/** All of the active business, but for what would only be refused again. */
export const requeueAllOwnQuarantine = () =>
  requeue((quarantine) =>
    quarantine.filter((entry) => !isEntryHeld(entry) && !isDeviceRevokedEntry(entry) && !isTooLate(entry)),
  );

/**
 * Drops refused entries for good, one for each reference, and with an expense or a pay-out the photo of its
 * receipt. What is held for another business stays. Answers how many references were served.
 */
export function clearOwnQuarantine(
  refs: readonly Pick<OutboxEntry, 'kind' | 'clientEventId'>[],
): Promise<number> {
  return betweenDrains(() => {
    const asked = refs.map(entryKey);
    const served = (entry: OutboxEntry) => {
      const at = isEntryHeld(entry) ? -1 : asked.indexOf(entryKey(entry));
      if (at >= 0) asked.splice(at, 1);
      return at >= 0;
    };
    removeEntries((lists) => {
      const cleared = lists.quarantine.filter(served);
      return [...cleared, ...photosOf(cleared, lists)];
    });
    return refs.length - asked.length;
  });
}

function photosOf(parents: readonly OutboxEntry[], { queue, quarantine }: Lists): OutboxEntry[] {
  const ids = new Set<string | undefined>(parents.map(({ clientEventId }) => clientEventId));
  return [...queue, ...quarantine].filter(
    (entry) => entry.kind === 'receiptPhoto' && ids.has(entry.target.clientEventId) && !isEntryHeld(entry),
  );
}

/** Why the opening of this bill was refused. */
export const openTabQuarantineReason = async (orderId: string): Promise<string | null> =>
  loadLists().quarantine.find((entry) => entry.kind === 'openTab' && entry.localOrderId === orderId)
    ?.lastError ?? null;

/** Why the first refused write of this bill was refused. */
export const tabSyncRejectedReason = async (orderId: string): Promise<string | null> =>
  loadLists().quarantine.find((entry) => billRefOf(entry) === orderId)?.lastError ??
  openTabQuarantineReason(orderId);
