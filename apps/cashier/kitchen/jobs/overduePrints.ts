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
import { showsTicketsOnly } from '../../printer/routing';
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

/** Of those, what may come out all the same. The server knows, too, unless that word got lost. */
const doubtedHere = new Set<string>();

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
  return async () => {
    const how = await ended.finally(() => printing.delete(job.id));
    if (how !== 'doubtful') return how;
    doubtedHere.add(job.id);
    return 'failed';
  };
}

function settle(job: KitchenPrintJob, outcome: Outcome): Outcome {
  const isFailed = outcome === 'failed';
  failedHere.set((ids) => [...ids.filter((id) => id !== job.id), ...(isFailed ? [job.id] : [])]);
  const known = doubtedHere.has(job.id) ? { ...job, maybe_printed: true } : job;
  shown.set((jobs) => [...without(jobs, job.id), ...(isFailed ? [known] : [])]);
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

/** Ends once it has taken what there is: no ticket waits for the paper of another, whose printer may be off. */
async function look(outletId: string, retries: boolean): Promise<void> {
  const canPrint = canPrintKitchenTickets();
  const prints = printsForOthers();
  const jobs = await fetchOverduePrints(outletId, prints, showsTicketsOnly());
  const isByHand = (job: KitchenPrintJob) =>
    job.stale || doubtedHere.has(job.id) || !(job.by_tills ? prints : canPrint);
  const hasFailed = ({ id }: KitchenPrintJob) => failedHere.get().includes(id);
  shown.set(jobs.filter((job) => isByHand(job) || hasFailed(job)));
  // One after the other, so that the kitchen gets them in their order.
  for (const job of jobs.filter((each) => !isByHand(each) && (retries || !hasFailed(each)))) {
    const paper = await takeOver(job).catch(() => null);
    void paper?.().then((outcome) => settle(job, outcome));
  }
}

/** While the till runs: prints for guests and for tills without a printer, and stands in for the kitchen's device. */
export function watchOverduePrints(): () => void {
  let isStopped = false;
  let running: Promise<void> | null = null;
  let askedAgain: { retries: boolean } | undefined;
  let isFirst = true;
  let relevantUntil = 0;
  let hasPrinted = false;

  async function run({ isCalled, retries }: { isCalled: boolean; retries: boolean }) {
    const outlet = getTillOutlet();
    if (!outlet) return;
    if (outlet.kitchen_print_mode === 'kitchen_device') relevantUntil = Date.now() + GRACE_MS;
    const isRelevant = Date.now() <= relevantUntil || shown.get().length > 0;
    // Once more after its printer was taken away: the others rely on it.
    const prints = printsForOthers();
    if (!isFirst && !isCalled && !isRelevant && !prints && !hasPrinted) return;
    isFirst = false;
    hasPrinted = prints;
    await look(outlet.id, retries).catch(() => undefined);
  }
  /** What has failed is tried again now and then, not with each new order. */
  function ask({ isCalled = true, retries = false } = {}) {
    if (isStopped) return;
    if (running) {
      askedAgain = { retries: retries || askedAgain?.retries === true };
      return;
    }
    running = run({ isCalled, retries }).finally(() => {
      running = null;
      const again = askedAgain;
      askedAgain = undefined;
      if (again) ask(again);
    });
  }

  const looking = tickSetInterval(() => ask({ isCalled: false, retries: true }), LOOK_MS);
  const unsubscribe = onOrderStreamSignal((outletId, { kind }) => {
    if (outletId === getTillOutlet()?.id && (kind === 'kitchen_overdue' || kind === 'connected')) ask();
  });
  // Others rely on its printer from now on, or no longer.
  const endPairings = subscribePrinterPairings(() => ask({ retries: true }));
  ask({ isCalled: false, retries: true });
  return () => {
    isStopped = true;
    looking.end();
    endPairings();
    unsubscribe();
    shown.set([]);
  };
}
