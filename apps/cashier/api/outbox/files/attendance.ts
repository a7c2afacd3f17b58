/*
 * Sends queued clock-in entries to the server one at a time, apart from the main drain. A run
 * sweeps leftover pictures once, then takes the due punches in queue order, and settles each in
 * the stored lists before it turns to the next. It stops early while sending is held or a live
 * attempt runs, and then decides whether a timer should start the next run. The lists hold the
 * lasting state; the time of the last send, the timer and the sweep flag live only in memory.
 */
import { getPairing } from '../../device/pairing';
import { liveAttemptRunning } from '../../hr/liveAttempts';
import { sendAttendanceEntry } from '../../hr/sendAttendanceEntry';
import { timeOfPunch } from '../../http/serverClock';
import { isSendingHeld } from '../pass';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { loadLists } from '../queue/lists';
import { effectiveTenant } from '../queue/owner';
import { byQueueOrder } from '../queue/queueOrder';
import { entryKey } from '../queue/storedEntries';
import { attendanceFiles } from './attachedFiles';
import { createRunner, forgetBackoff, isDue, settleUpload, stillQueued } from './sideUpload';

type Punch = EntryOf<'attendancePunch'>;

/** The server looks for a face in each picture; people at the camera go first. */
const GAP_MS = 3_000;
const HOLD_DELAY_MS = 30_000;
const SOONEST_RETRY_MS = 1_000;

/** The till sends with its own bearer, which is good only for the business that it works for now. */
const isMine = (entry: OutboxEntry): entry is Punch =>
  entry.kind === 'attendancePunch' && effectiveTenant(entry) === getPairing()?.tenantId;

export async function attendanceCounts(): Promise<{ pending: number; refused: number }> {
  const { queue, quarantine } = loadLists();
  // An entry that stands in both lists is still on its way, so it must not count as refused as
  // well.
  const queued = new Set(queue.filter(isMine).map(entryKey));
  return {
    pending: queue.filter((entry) => isMine(entry) && entry.route === 'punch').length,
    refused: quarantine.filter((entry) => isMine(entry) && !entry.seenAt && !queued.has(entryKey(entry)))
      .length,
  };
}

let lastSentAt = Number.NEGATIVE_INFINITY;

type Stop = 'hold' | 'live' | null;
const reasonToStop = (): Stop => (isSendingHeld() ? 'hold' : liveAttemptRunning() ? 'live' : null);

export const uploadAttendanceNow = createRunner('attendance', async () => {
  await sweepOnce();
  const reason = await uploadDue();
  // After 'live' no new timer is set, and one set earlier keeps running.
  if (reason !== 'live') scheduleRetry(reason === 'hold');
});

/** Answers why it stopped before its time. */
async function uploadDue(): Promise<Stop> {
  for (const queued of loadLists().queue.filter(isMine).sort(byQueueOrder)) {
    if (!isDue(queued)) continue;
    let reason = reasonToStop();
    // With the last send at 10,000 and the clock at 11,200, 1,800 ms are left to wait. The first
    // send never waits, as the sum starts from minus infinity.
    const wait = lastSentAt + GAP_MS - performance.now();
    if (!reason && wait > 0) {
      await new Promise((resolve) => setTimeout(resolve, wait));
      reason = reasonToStop();
    }
    if (reason) return reason;
    // The wait leaves time for the entry to go or the pairing to change, so both are looked at
    // again.
    const punch = stillQueued(queued);
    if (!punch || !isMine(punch)) continue;
    // Taken before the send, so a slow answer uses up the gap instead of adding to it.
    lastSentAt = performance.now();
    const outcome = await sendAttendanceEntry(punch, timeOfPunch());
    settleUpload(punch, outcome);
    if (outcome.outcome === 'transient') return null;
  }
  return isSendingHeld() ? 'hold' : null;
}

let retry: ReturnType<typeof setTimeout> | undefined;

function scheduleRetry(isHeld: boolean) {
  clearTimeout(retry);
  // A punch without a date counts as due now during a hold, and is left out otherwise. Held with
  // no date, the wait of 0 becomes 30,000 ms; not held and 5 s overdue, -5,000 becomes 1,000.
  const times = loadLists()
    .queue.filter(isMine)
    .map(({ nextAttemptAt }) => Date.parse(nextAttemptAt ?? '') || (isHeld ? Date.now() : null))
    .filter((time) => time !== null);
  if (times.length === 0) return;
  const wait = Math.min(...times) - Date.now();
  retry = setTimeout(uploadAttendanceNow, Math.max(isHeld ? HOLD_DELAY_MS : SOONEST_RETRY_MS, wait));
}

export async function resetAttendanceBackoff(): Promise<void> {
  forgetBackoff('attendancePunch');
  await uploadAttendanceNow();
}

let isSwept = false;
async function sweepOnce() {
  if (isSwept) return;
  const { queue, quarantine } = loadLists();
  // Set only after the lists were read: if that throws, the next run tries the sweep again.
  isSwept = true;
  await attendanceFiles.sweep([...queue, ...quarantine]).catch(() => {});
}
