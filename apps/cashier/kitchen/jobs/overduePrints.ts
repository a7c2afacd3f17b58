import type { KitchenPrintJob } from '@meradin/wire/kitchen/kitchenPrints';
import {
  claimOverduePrint,
  dismissPrint,
  fetchOverduePrints,
  tillReports,
} from '../../api/kitchen/kitchenPrints';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { onOrderStreamSignal } from '../../api/stream/streamSignals';
import { createStore, useStore } from '../../platform/createStore';
import { tickSetInterval } from '../../platform/tickSource';
import { shouldAutoPrintNewOrder } from '../../printer/autoPrint';
import { canPrintKitchenTickets } from '../../printer/kitchenConnected';
import { subscribePrinterPairings } from '../../printer/registry';
import { getPrintState } from '../printStates';
import { printClaimed } from './printClaimed';

const LOOK_MS = 30_000;
/** After a change back to the till's own printing, the last jobs of the kitchen's device may still come late. */
const GRACE_MS = 15 * 60_000;

/** Late tickets that this till can't print, or must not without being asked. */
const shown = createStore<readonly KitchenPrintJob[]>([]);
export const useOverduePrints = () => useStore(shown);

/** What this till has tried and not brought to paper. */
const failedHere = createStore<readonly string[]>([]);
export const useFailedHere = () => useStore(failedHere);

const printing = new Set<string>();

const without = <T extends { id: string }>(list: readonly T[], id: string) =>
  list.filter((each) => each.id !== id);

type Outcome = 'printed' | 'failed' | 'gone';

/**
 * Takes a late job over. What is left to wait for is its paper; "gone" when somebody else has the job by now, or nothing
 * is left of it.
 */
async function takeOver(job: KitchenPrintJob): Promise<() => Promise<Outcome>> {
  const gone = async () => 'gone' as const;
  if (printing.has(job.id)) return gone;
  const claimed = await claimOverduePrint(job.id);
  if (!claimed) return gone;
  // This very till had sent the round, and printed it when no answer came.
  const state = (await getPrintState(job.round))?.state;
  if (state === 'printed' || state === 'printing') {
    await dismissPrint(job.id);
    return gone;
  }
  printing.add(job.id);
  // The kitchen looks for it where its own device prints.
  const copyKey = job.by_tills ? undefined : 'kitchenPrint.salinanDapur';
  const { ended } = printClaimed(claimed, { reports: tillReports, copyKey });
  return () => ended.finally(() => printing.delete(job.id));
}

function settle(job: KitchenPrintJob, outcome: Outcome): Outcome {
  const isFailed = outcome === 'failed';
  failedHere.set((ids) => [...ids.filter((id) => id !== job.id), ...(isFailed ? [job.id] : [])]);
  shown.set((jobs) => [...without(jobs, job.id), ...(isFailed ? [job] : [])]);
  return outcome;
}

/** Rejects when the server doesn't answer. */
export const printOverdueHere = async (job: KitchenPrintJob): Promise<Outcome> =>
  settle(job, await (await takeOver(job))());

/** Somebody has told the kitchen. */
export async function dropOverdue({ id }: KitchenPrintJob): Promise<void> {
  await dismissPrint(id);
  shown.set((jobs) => without(jobs, id));
}

/** What guests order by themselves, or staff without a printer, comes out here. */
const printsForOthers = () => canPrintKitchenTickets() && shouldAutoPrintNewOrder(true);

async function look(outletId: string): Promise<void> {
  const canPrint = canPrintKitchenTickets();
  const prints = printsForOthers();
  const jobs = await fetchOverduePrints(outletId, prints);
  const isByHand = (job: KitchenPrintJob) => job.stale || !(job.by_tills ? prints : canPrint);
  shown.set(jobs.filter((job) => isByHand(job) || failedHere.get().includes(job.id)));
  const papers: Promise<unknown>[] = [];
  // One after the other, so that the kitchen gets them in their order.
  for (const job of jobs.filter((each) => !isByHand(each))) {
    const paper = await takeOver(job).catch(() => null);
    if (paper) papers.push(paper().then((outcome) => settle(job, outcome)));
  }
  await Promise.all(papers);
}

/** While the till runs: prints for guests and for tills without a printer, and stands in for the kitchen's device. */
export function watchOverduePrints(): () => void {
  let isStopped = false;
  let running: Promise<void> | null = null;
  let isAskedAgain = false;
  let isFirst = true;
  let relevantUntil = 0;
  let hasPrinted = false;

  async function run(isCalled: boolean) {
    const outlet = getTillOutlet();
    if (!outlet) return;
    if (outlet.kitchen_print_mode === 'kitchen_device') relevantUntil = Date.now() + GRACE_MS;
    const isRelevant = Date.now() <= relevantUntil || shown.get().length > 0;
    // Once more after its printer was taken away: the others rely on it.
    const prints = printsForOthers();
    if (!isFirst && !isCalled && !isRelevant && !prints && !hasPrinted) return;
    isFirst = false;
    hasPrinted = prints;
    await look(outlet.id).catch(() => undefined);
  }
  function ask(isCalled = false) {
    if (isStopped) return;
    if (running) {
      isAskedAgain = true;
      return;
    }
    running = run(isCalled).finally(() => {
      running = null;
      if (isAskedAgain) {
        isAskedAgain = false;
        ask(true);
      }
    });
  }

  const looking = tickSetInterval(() => ask(), LOOK_MS);
  const unsubscribe = onOrderStreamSignal((outletId, { kind }) => {
    if (outletId === getTillOutlet()?.id && (kind === 'kitchen_overdue' || kind === 'connected')) ask(true);
  });
  // Others rely on its printer from now on, or no longer.
  const endPairings = subscribePrinterPairings(() => ask(true));
  ask();
  return () => {
    isStopped = true;
    looking.end();
    endPairings();
    unsubscribe();
    shown.set([]);
  };
}
