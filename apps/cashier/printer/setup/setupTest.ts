/*
 * Sends a test slip through the print queue and turns the job's status into phases for the caller.
 * It follows one job at a time, by id; starting another or cancelling ends the old subscription
 * first.
 */
import { currentLang, translate } from '../../i18n/translate';
import { paperDotsFor } from '../paperWidth';
import type { PrinterDevice } from '../printerDevice';
import { abandonJob, cancelJob, enqueuePrint, getPrintJobs, subscribePrintJobs } from '../queue';
import { buildSetupTestBytes } from '../setupTestSlip';

export type SetupTestPhase = { kind: 'printing' } | { kind: 'printed' } | { kind: 'failed'; error: string };

/** Prints one test slip at a time and tells how it goes. */
export function createSetupTestRunner(onPhase: (phase: SetupTestPhase) => void) {
  let jobId = '';
  let endFollowing = () => {};
  // Looked up afresh each time, so the status is the queue's current one. A job that is gone gives
  // undefined, and `follow` then stays silent.
  const job = () => getPrintJobs().find(({ id }) => id === jobId);
  const busy = () => job()?.status === 'sending';

  function follow(): void {
    const now = job();
    if (!now) return;
    // Ends the subscription before the caller is told. The other way round, a test started from
    // `onPhase` would lose its own.
    if (now.status === 'done' || now.status === 'failed') endFollowing();
    if (now.status === 'done') onPhase({ kind: 'printed' });
    else if (now.status === 'failed') onPhase({ kind: 'failed', error: now.lastError ?? '' });
    else onPhase({ kind: 'printing' });
  }

  return {
    busy,
    /** False while the last slip is being written: nobody can call that back. */
    start(device: PrinterDevice): boolean {
      if (busy()) return false;
      endFollowing();
      cancelJob(jobId);
      jobId = enqueuePrint({
        kind: 'test',
        label: `${translate('printerCard.test', currentLang() ?? 'ID')} · ${device.name}`,
        payload: buildSetupTestBytes(device, paperDotsFor(device.id)),
        device,
      }).id;
      endFollowing = subscribePrintJobs(follow);
      onPhase({ kind: 'printing' });
      return true;
    },
    cancel(): void {
      endFollowing();
      if (jobId) abandonJob(jobId);
      jobId = '';
    },
  };
}
