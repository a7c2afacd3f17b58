import type { Translate } from '../../i18n/translate';
import { firstNames } from '../../kit/format/firstNames';
import type { ToastOptions } from '../../kit/toast/createToaster';
import { pushNotification } from './notifications';

export interface FailedPrint {
  id: string;
  label: string;
  status: 'pending' | 'sending' | 'done' | 'failed';
  /** No station that the job could go to has a printer. */
  noPrinter?: boolean;
}

interface Sink {
  /** All that newly failed on a printer, which share a toast. */
  toast: (jobs: readonly FailedPrint[]) => void;
  panel: (count: number, latestLabel: string) => void;
}

const MOST_KEYS = 200;
const KEPT_KEYS = 100;

/** Gets the whole print queue after each change, and tells each failure once. */
export function createPrintFailureNotifier(sink: Sink): (jobs: readonly FailedPrint[]) => void {
  let told: string[] = [];
  let withoutPrinter = 0;
  return (jobs) => {
    const failed: FailedPrint[] = [];
    let latest: FailedPrint | undefined;
    for (const job of jobs) {
      const keys = [`none:${job.id}`, `printer:${job.id}`];
      const key = keys[job.noPrinter ? 0 : 1]!;
      // Printed again, it may fail again.
      if (job.status === 'pending' || job.status === 'sending')
        told = told.filter((each) => !keys.includes(each));
      if (job.status !== 'failed' || told.includes(key)) continue;
      told.push(key);
      if (job.noPrinter) {
        withoutPrinter += 1;
        latest = job;
      } else {
        failed.push(job);
      }
    }
    if (failed.length > 0) sink.toast(failed);
    if (latest) sink.panel(withoutPrinter, latest.label);
    if (told.length > MOST_KEYS) told = told.slice(-KEPT_KEYS);
  };
}

export function printFailureToast(
  jobs: readonly FailedPrint[],
  t: Translate,
  retry?: (jobId: string) => void,
): [message: string, options: ToastOptions] {
  const label = firstNames(
    jobs.map((job) => job.label),
    ', ',
  );
  return [
    t('toast.printJobFailedShortTpl', { label }),
    {
      tone: 'danger',
      ms: 8000,
      kind: 'mustAct',
      wrap: jobs.length > 1,
      ...(retry && {
        action: { label: t('toast.printJobRetry'), onPress: () => jobs.forEach(({ id }) => void retry(id)) },
      }),
    },
  ];
}

export const NO_PRINTER_NOTIFICATION_ID = 'print-no-printer';

/** One notice stands for all that found no printer. */
export const noteNoPrinter = (t: Translate, count: number, label: string) =>
  pushNotification({
    id: NO_PRINTER_NOTIFICATION_ID,
    kind: 'printer',
    title: t('notif.print.noPrinterTitle'),
    body: t('notif.print.noPrinterBodyTpl', { n: count, label }),
    createdAt: Date.now(),
  });

/** Says at most once in `gapMs` that something isn't supported. */
export function createUnsupportedToaster<Why extends unknown[]>(
  show: (...why: Why) => void,
  clock = Date.now,
  gapMs = 4000,
): (...why: Why) => void {
  let shownAt = Number.NEGATIVE_INFINITY;
  return (...why) => {
    const now = clock();
    if (now - shownAt < gapMs) return;
    shownAt = now;
    show(...why);
  };
}
