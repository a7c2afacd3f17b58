import type { AttendanceOutcome } from '../../hr/sendAttendanceEntry';
import { recordLastSent } from '../ids/memos';
import type { DrainOutcome } from '../outcome';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { editLists, type Lists, loadLists } from '../queue/lists';
import { effectiveTenant } from '../queue/owner';
import { entryKey } from '../queue/storedEntries';
import { parked, withoutBackoff } from '../refused/quarantine';
import { isCancelling } from '../running';
import type { SideUploadKind } from '../step';

type Upload = EntryOf<SideUploadKind>;

const FIRST_RETRY_MS = 30_000;
const LAST_RETRY_MS = 3_600_000;

/** After the n-th failed try. */
export const uploadBackoffMs = (attempts: number) =>
  Math.min(FIRST_RETRY_MS * 2 ** (attempts - 1), LAST_RETRY_MS);

export const isDue = ({ nextAttemptAt }: Upload) => !(Date.parse(nextAttemptAt ?? '') > Date.now());

/** The entry as it stands in the queue now; undefined when it has gone or is about to go. */
export function stillQueued<E extends Upload>(upload: E): E | undefined {
  const key = entryKey(upload);
  const present = loadLists().queue.find((entry) => entryKey(entry) === key);
  return present && !isCancelling(present) ? (present as E) : undefined;
}

/** Writes down what became of an upload, on top of whatever has happened to the lists meanwhile. */
export function settleUpload(upload: Upload, outcome: DrainOutcome | AttendanceOutcome) {
  const present = stillQueued(upload);
  if (!present) return;
  const isOther = (entry: OutboxEntry) => entryKey(entry) !== entryKey(upload);
  if (outcome.outcome === 'transient') {
    const later = postponed(present, outcome.error);
    editLists(({ queue }) => ({ queue: queue.map((entry) => (entry === present ? later : entry)) }));
    return;
  }
  const refused = outcome.outcome === 'quarantine' ? [parked(present, outcome.error)] : [];
  const isRefusedPunch = refused.length > 0 && upload.kind === 'attendancePunch';
  editLists(
    ({ queue, quarantine }: Lists) => ({
      queue: queue.filter(isOther),
      quarantine: [...quarantine.filter(isOther), ...refused],
    }),
    isRefusedPunch ? { attendanceQuarantined: 1 } : undefined,
  );
  if (outcome.outcome === 'acked') recordLastSent(effectiveTenant(upload));
}

function postponed(upload: Upload, error: string): Upload {
  const attempts = (upload.attempts ?? 0) + 1;
  const nextAttemptAt = new Date(Date.now() + uploadBackoffMs(attempts)).toISOString();
  return { ...upload, lastError: error, attempts, nextAttemptAt };
}

/** Every upload of a kind is due again. */
export const forgetBackoff = (kind: SideUploadKind) =>
  editLists(({ queue }) => ({
    queue: queue.map((entry) => (entry.kind === kind ? withoutBackoff(entry) : entry)),
  }));

/** Runs one at a time. Who asks during a run gets another one right behind it. */
export function createRunner(name: string, run: () => Promise<void>) {
  let running: Promise<void> | null = null;
  let isAskedAgain = false;

  async function runAll() {
    do {
      isAskedAgain = false;
      try {
        await run();
      } catch (error) {
        console.warn(`outbox: ${name} upload failed`, error);
      }
    } while (isAskedAgain);
    running = null;
  }
  return (): Promise<void> => {
    if (running) isAskedAgain = true;
    else running = runAll();
    return running;
  };
}
