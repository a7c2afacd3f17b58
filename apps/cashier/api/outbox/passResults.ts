import { noteTakenWrite } from '../write/takenWrites';
import { addOutcome, heldResult, mergeDrainResults } from './drainResult';
import { customerBucketOf, isCreateQueued, rememberCustomerId, withKnownCustomers } from './ids/customerIds';
import { isLocalCustomer } from './ids/customerRefs';
import { noteAcked, recordLastSent } from './ids/memos';
import { rememberServerId, saveServerIds, withKnownIds } from './ids/serverIds';
import { printQuarantinedRound } from './kitchenRound';
import type { DrainOutcome, DrainResult } from './outcome';
import type { OutboxEntry } from './queue/entry';
import { editLists, loadLists } from './queue/lists';
import { effectiveTenant } from './queue/owner';
import { byQueueOrder } from './queue/queueOrder';
import { entryKey } from './queue/storedEntries';
import { parked } from './refused/quarantine';
import type { PassContext } from './step';

const SAVE_EVERY_MS = 2_000;

/**
 * What became of the entries of a pass. The lists learn it every two seconds and at the end, since saving an entry
 * costs more than sending it. What a power cut takes away is sent once more, and the server knows it.
 */
export function createPassResults() {
  const outcomes = new Map<string, DrainOutcome>();
  let refused: OutboxEntry[] = [];
  let total = heldResult(0);
  let news = heldResult(0);
  let savedAt = performance.now();
  let lastAcked: OutboxEntry | null = null;

  const isSettled = (entry: OutboxEntry) => {
    const outcome = outcomes.get(entryKey(entry));
    return outcome !== undefined && outcome.outcome !== 'transient';
  };
  const waiting = () => loadLists().queue.filter((entry) => !isSettled(entry));

  function save(isLast = false) {
    total = mergeDrainResults(total, news);
    const { acked, quarantined: _refused, remaining: _waiting, ...reported } = news;
    // Once for each pass, or a screen would say every two seconds how many were sent.
    const told = isLast ? { ...reported, acked: total.acked } : reported;
    saveServerIds();
    editLists(({ queue, quarantine }) => {
      const staying = (list: readonly OutboxEntry[]) => list.filter((entry) => !isSettled(entry));
      return {
        queue: staying(queue).map((entry) => withServerIds(afterTry(entry, outcomes.get(entryKey(entry))))),
        quarantine: [...staying(quarantine).map(withServerIds), ...refused],
      };
    }, told);
    if (lastAcked) recordLastSent(effectiveTenant(lastAcked));
    lastAcked = null;
    outcomes.clear();
    refused = [];
    news = heldResult(0);
    savedAt = performance.now();
  }

  const context: PassContext = {
    queued: () => waiting().map(withServerIds).sort(byQueueOrder),
    refused: () => [...loadLists().quarantine, ...refused],
  };

  return {
    context,
    isCustomerQueued: (localId: string) => isCreateQueued(waiting(), localId),

    add(entry: OutboxEntry, outcome: DrainOutcome) {
      outcomes.set(entryKey(entry), outcome);
      addOutcome(news, outcome);
      rememberIds(entry, outcome);
      if (outcome.outcome === 'acked') {
        noteAcked(entry.clientEventId, outcome.booked);
        noteTakenWrite(entry);
        lastAcked = entry;
      }
      if (outcome.outcome === 'quarantine') {
        const setApart = parked(afterTry(withServerIds(entry), outcome), outcome.error);
        refused.push(setApart);
        void printQuarantinedRound(setApart);
      }
      // A bill would show the same payment as sent and as queued.
      const isShownTwice = entry.kind === 'partialPayment';
      if (isShownTwice || performance.now() - savedAt >= SAVE_EVERY_MS) save();
    },

    finish(): DrainResult {
      if (outcomes.size > 0 || total.acked > 0) save(true);
      return total;
    },
  };
}

/** The entry with the server's id wherever it has given one by now. */
const withServerIds = (entry: OutboxEntry) => withKnownIds(withKnownCustomers(entry));

function rememberIds(entry: OutboxEntry, outcome: DrainOutcome) {
  const { idRewrite, customerIdRewrite, staffIdRewrite, shiftIdRewrite, otherIds = {} } = outcome;
  const ids = { ...otherIds };
  if (idRewrite) ids[idRewrite.localOrderId] = idRewrite.orderId;
  if (customerIdRewrite) ids[customerIdRewrite.localCustomerId] = customerIdRewrite.customerId;
  if (staffIdRewrite) ids[staffIdRewrite.localUserId] = staffIdRewrite.userId;
  if (shiftIdRewrite) ids[shiftIdRewrite.localShiftId] = shiftIdRewrite.shiftId;
  for (const [localId, serverId] of Object.entries(ids)) {
    if (isLocalCustomer(localId)) rememberCustomerId(customerBucketOf(entry), localId, serverId);
    else rememberServerId(localId, serverId);
  }
}

/** The entry as its next try has to find it. */
function afterTry(entry: OutboxEntry, outcome: DrainOutcome | undefined): OutboxEntry {
  if (!outcome || outcome.outcome === 'acked') return entry;
  const { error, serverFailures, resolvedOrderItemId, deviceSeq } = outcome;
  const changed = { ...entry, lastError: error };
  if (serverFailures !== undefined) Object.assign(changed, { serverFailures });
  if (resolvedOrderItemId !== undefined) Object.assign(changed, { resolvedOrderItemId });
  if (changed.kind === 'sale' && deviceSeq !== undefined) {
    changed.body = { ...changed.body, device_seq: deviceSeq };
  }
  return changed;
}
