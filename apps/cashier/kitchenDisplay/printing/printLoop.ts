import { apiErrorCode } from '../../api/http/errors';
import { claimJobs, displayReports } from '../../api/kitchen/kitchenPrints';
import { type ClaimedPrint, printClaimed } from '../../kitchen/jobs/printClaimed';
import { createStore } from '../../platform/createStore';
import { tickSetInterval } from '../../platform/tickSource';
import { canPrintKitchenTickets } from '../../printer/kitchenConnected';
import { printStationsPref } from '../preferences';

const CLAIM_MS = 3000;
const MOST_JOBS = 10;
/** Whoever prints for some stations only leaves the rest of a job to others soon. */
const MOST_OF_STATIONS = 2;
const AFTER_FAILURE_MS = 30_000;
const AFTER_REFUSAL_MS = 60_000;

const REFUSALS = ['kitchen_device_not_print_capable', 'kds_disabled'] as const;
export type PrintProblem = 'no_printer' | 'print_failed' | 'station_gone' | (typeof REFUSALS)[number];

export interface PrintStatus {
  isOn: boolean;
  problem: PrintProblem | null;
  lastPrinted: { at: number; tableCode: string | null; orderNumber: string } | null;
}

/** What this display does as the printer of the kitchen. */
export const printStatus = createStore<PrintStatus>(
  { isOn: false, problem: null, lastPrinted: null },
  'device',
);
const change = (next: Partial<PrintStatus>) => printStatus.set((now) => ({ ...now, ...next }));
const setProblem = (problem: PrintProblem | null) => {
  if (printStatus.get().problem !== problem) change({ problem });
};

let stopRunning = () => {};
/** Before the device leaves the kitchen: afterwards the server takes no word of it any more. */
export const stopPrinting = () => stopRunning();

/** Takes the kitchen's tickets from the server and prints them, until the returned function is called. */
export function startKitchenPrintLoop(): () => void {
  const held = new Map<string, ClaimedPrint>();
  let isStopped = false;
  let isAsking = false;
  let pausedUntil = 0;

  function take(print: ClaimedPrint) {
    const { id, table_code: tableCode, order_number: orderNumber } = print.job;
    held.set(id, print);
    void print.ended.then((how) => {
      held.delete(id);
      if (how === 'printed') {
        change({ problem: null, lastPrinted: { at: Date.now(), tableCode, orderNumber } });
      } else if (!isStopped) {
        pausedUntil = Date.now() + AFTER_FAILURE_MS;
        setProblem('print_failed');
        // They would wait for the same printer.
        for (const other of held.values()) other.giveBack();
      }
    });
  }

  async function ask() {
    if (isStopped || isAsking || Date.now() < pausedUntil) return;
    if (!canPrintKitchenTickets()) return setProblem('no_printer');
    const { problem } = printStatus.get();
    if (problem !== 'print_failed') setProblem(null);
    isAsking = true;
    try {
      const stations = printStationsPref.get();
      // After a failure one job tells whether the printer works again.
      const limit = problem === 'print_failed' ? 1 : stations ? MOST_OF_STATIONS : MOST_JOBS;
      for (const job of await claimJobs({ limit, ...(stations && { stations: [...stations] }) })) {
        const print = printClaimed(job, { reports: displayReports });
        take(print);
        if (isStopped) print.giveBack();
      }
    } catch (error) {
      const refusal = REFUSALS.find((code) => code === apiErrorCode(error));
      if (refusal && !isStopped) {
        pausedUntil = Date.now() + AFTER_REFUSAL_MS;
        setProblem(refusal);
      }
    } finally {
      isAsking = false;
    }
  }

  change({ isOn: true, problem: null });
  const asking = tickSetInterval(() => void ask(), CLAIM_MS);
  void ask();
  stopRunning = () => {
    if (isStopped) return;
    isStopped = true;
    asking.end();
    change({ isOn: false, problem: null });
    for (const print of held.values()) print.giveBack();
  };
  return stopRunning;
}
