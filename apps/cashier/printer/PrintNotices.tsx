/*
 * Turns what happens to print jobs into toasts for the till. Queue changes run through follow into
 * the failure notifier, which answers on two module channels; the component listens to those and
 * to the sources for unsupported printing, a stuck drawer and simulated slips. Each listener ends
 * in an effect event, so subscribing once per mount still uses the current translation and toast.
 * The component also hosts the simulated paper and the wizard that a toast can open.
 */
import { isShopVertical } from '@meradin/domain/outlet/vertical';
import { useEffect, useEffectEvent, useState } from 'react';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { allOf } from '../platform/allOf';
import { createChannel } from '../platform/createChannel';
import {
  createPrintFailureNotifier,
  createUnsupportedToaster,
  type FailedPrint,
  noteNoPrinter,
  printFailureToast,
} from '../shell/notices/printFailures';
import { subscribeDrawerStuck } from './kickDrawer';
import { mayBeOnPaper } from './mayBeOnPaper';
import type { PrintJob } from './printJob';
import { subscribePrintUnsupported } from './printSupport';
import { getPrintJobs, retryFailed, subscribePrintJobs } from './queue';
import { SimulatedPaperSheet } from './SimulatedPaperSheet';
import { PrinterWizardSheet } from './setup/PrinterWizardSheet';
import { showSimulatedPaper, simulatedPaperOpen } from './simulatedPaper';
import { simulatedSlips } from './simulatedPrinter';

/** Slips of one payment come out within moments and share a toast. */
const TOGETHER_MS = 4000;

/**
 * The notifier is made once, outside React, where it has no translation or toast, so it emits here
 * and the mounted component does the telling.
 */
const failures = createChannel<readonly FailedPrint[]>('print failures');
const lost = createChannel<{ count: number; label: string }>('prints without a printer');
const findFailures = createPrintFailureNotifier({
  toast: failures.emit,
  panel: (count, label) => lost.emit({ count, label }),
});
/** Whoever prints a test looks at its outcome anyway, and the server's own jobs go on elsewhere. */
const follow = (jobs: readonly PrintJob[]) =>
  findFailures(jobs.filter(({ kind, kitchenJobId }) => kind !== 'test' && !kitchenJobId));

/** Printed again before anybody has looked, it would be cooked twice. The kitchen's own notice leads there. */
const isLookedForFirst = ({ id }: FailedPrint) =>
  getPrintJobs().some(
    ({ kind, lastError = '', ...job }) =>
      job.id === id && kind === 'kitchen_ticket' && mayBeOnPaper(lastError),
  );

/** Tells whoever works at the till what happened to the paper. */
export function PrintNotices() {
  const t = useT();
  const toast = useToast();
  const vertical = useTillOutlet()?.vertical ?? 'fnb';
  const [isConnecting, setConnecting] = useState(false);
  // A kitchen ticket that may be on paper gets its own toast without retryFailed. With three
  // failures, one of them such a ticket, two toasts show: the first covers two jobs and can retry
  // them. A job that has left the queue counts among the others.
  const tellFailed = useEffectEvent((jobs: readonly FailedPrint[]) => {
    const others = jobs.filter((job) => !isLookedForFirst(job));
    const doubtful = jobs.filter(isLookedForFirst);
    if (others.length > 0) toast.show(...printFailureToast(others, t, retryFailed));
    if (doubtful.length > 0) toast.show(...printFailureToast(doubtful, t));
  });
  const tellLost = useEffectEvent(({ count, label }: { count: number; label: string }) =>
    noteNoPrinter(t, count, label),
  );
  // Only printer.connectFirst brings a button, which opens the wizard below; for other reasons the
  // spread of false adds nothing.
  const tellUnsupported = useEffectEvent((why: string) =>
    toast.show(t(why), {
      tone: 'warn',
      ms: 6000,
      wrap: true,
      ...(why === 'printer.connectFirst' && {
        action: { label: t('printer.connectNow'), onPress: () => setConnecting(true) },
      }),
    }),
  );
  const tellDrawer = useEffectEvent(() =>
    toast.show(t('printer.drawerStuck'), { tone: 'warn', ms: 6000, kind: 'mustAct' }),
  );
  const tellSimulated = useEffectEvent(() => {
    // A slip of exactly 4000 ms is already out: with slips at 0, 1500 and 5000 ms, the third toast
    // names the last two.
    const fresh = simulatedSlips.get().filter(({ at, isTest }) => !isTest && Date.now() - at < TOGETHER_MS);
    if (fresh.length === 0 || simulatedPaperOpen.get()) return;
    // The store holds the newest first, so reversing names the slips in the order they were
    // printed.
    const labels = fresh.map(({ label }) => label).reverse();
    toast.show(t('printer.simulated.toastTpl', { label: labels.join(', ') }), {
      ms: 5000,
      wrap: true,
      kind: 'news',
      action: { label: t('printer.simulated.look'), onPress: showSimulatedPaper },
    });
  });
  // The listeners are in place before the closing follow call, so that what it emits finds them.
  useEffect(() => {
    const ends = [
      failures.subscribe((jobs) => tellFailed(jobs)),
      lost.subscribe((jobs) => tellLost(jobs)),
      subscribePrintJobs(follow),
      subscribePrintUnsupported(createUnsupportedToaster((why: string) => tellUnsupported(why))),
      subscribeDrawerStuck(() => tellDrawer()),
      simulatedSlips.subscribe(() => tellSimulated()),
    ];
    // What failed while the till was locked.
    follow(getPrintJobs());
    return allOf(ends);
  }, []);
  return (
    <>
      <SimulatedPaperSheet />
      <PrinterWizardSheet
        open={isConnecting}
        onClose={() => setConnecting(false)}
        vertical={isShopVertical(vertical) ? 'retail' : 'fnb'}
      />
    </>
  );
}
