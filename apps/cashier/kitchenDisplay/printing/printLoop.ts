import { cleanStation, stationKey } from '@meradin/domain/kitchen/station';
import type { ClaimPrints } from '@meradin/wire/kitchen/kitchenPrints';
import { apiErrorCode } from '../../api/http/errors';
import { claimJobs, displayReports } from '../../api/kitchen/kitchenPrints';
import { type ClaimedPrint, printClaimed } from '../../kitchen/jobs/printClaimed';
import { createStore } from '../../platform/createStore';
import { tickSetInterval } from '../../platform/tickSource';
import { canPrintKitchenTickets } from '../../printer/kitchenConnected';
import { KITCHEN_STATION } from '../../printer/printerDevice';
import { getAllStationPairings } from '../../printer/registry';
import { servingPrinter } from '../../printer/routing';
import { printStationsPref } from '../preferences';

const CLAIM_MS = 3000;
const MOST_JOBS = 10;
/** Whoever prints for some stations only leaves the rest of a job to others soon. */
const MOST_OF_STATIONS = 2;
const AFTER_FAILURE_MS = 30_000;
const AFTER_REFUSAL_MS = 60_000;

const REFUSALS = ['kitchen_device_not_print_capable', 'kds_disabled'] as const;
export type PrintProblem =
  | 'no_printer'
  | 'print_failed'
  /** The others go on. */
  | 'one_failed'
  | 'station_gone'
  | (typeof REFUSALS)[number];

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

/** The printer that a station's tickets come out of. */
const printerOf = (station: string | null | undefined): string =>
  servingPrinter('kitchen_ticket', cleanStation(station))?.device.id ?? '';
const printersOf = ({ job }: ClaimedPrint): string[] =>
  job.lines.map(({ kitchen_station }) => printerOf(kitchen_station));

/** Takes the kitchen's tickets from the server and prints them, until the returned function is called. */
export function startKitchenPrintLoop(): () => void {
  const held = new Map<string, ClaimedPrint>();
  /** Printers that have failed and not printed since, each with the time until which it is left alone. */
  const failing = new Map<string, number>();
  const stationsSeen = new Set<string>();
  let isStopped = false;
  let isAsking = false;
  let pausedUntil = 0;

  function take(print: ClaimedPrint) {
    const { id, table_code: tableCode, order_number: orderNumber } = print.job;
    held.set(id, print);
    for (const { kitchen_station } of print.job.lines) stationsSeen.add(stationKey(kitchen_station));
    void print.ended.then((how) => {
      held.delete(id);
      if (how === 'printed') {
        for (const printer of printersOf(print)) failing.delete(printer);
        change({ lastPrinted: { at: Date.now(), tableCode, orderNumber } });
      }
      const station = print.failedStation();
      if (how !== 'printed' && station !== undefined) {
        const printer = printerOf(station);
        failing.set(printer, Date.now() + AFTER_FAILURE_MS);
        // They would wait for the same printer.
        for (const other of held.values()) if (printersOf(other).includes(printer)) other.giveBack();
      }
      if (!isStopped) setProblem(failure());
    });
  }

  /** Those whose tickets come out here. */
  function stationsHere(): readonly string[] {
    const paired = Object.keys(getAllStationPairings()).filter((station) => station !== KITCHEN_STATION);
    return printStationsPref.get() ?? [...new Set(['', ...paired.map(stationKey), ...stationsSeen])];
  }

  function failure(): PrintProblem | null {
    if (failing.size === 0) return null;
    return new Set(stationsHere().map(printerOf)).size > failing.size ? 'one_failed' : 'print_failed';
  }

  /** What to ask for: a printer that fails keeps nobody waiting for the others. Null when none is left. */
  function nextClaim(): ClaimPrints | null {
    const chosen = printStationsPref.get();
    const stations = stationsHere();
    const inUse = new Set(stations.map(printerOf));
    for (const printer of failing.keys()) if (!inUse.has(printer)) failing.delete(printer);
    const busy = new Set([...held.values()].flatMap(printersOf));
    // After a failure one job tells whether the printer works again.
    const isOut = (printer: string) =>
      failing.has(printer) && (busy.has(printer) || Date.now() < failing.get(printer)!);
    const except = stations.filter((station) => isOut(printerOf(station)));
    if (except.length === stations.length) return null;
    const isTried = [...failing.keys()].some((printer) => !isOut(printer));
    return {
      limit: isTried ? 1 : chosen ? MOST_OF_STATIONS : MOST_JOBS,
      ...(chosen && { stations: [...chosen] }),
      ...(except.length > 0 && { except_stations: except }),
    };
  }

  async function ask() {
    if (isStopped || isAsking || Date.now() < pausedUntil) return;
    if (!canPrintKitchenTickets()) return setProblem('no_printer');
    const claim = nextClaim();
    setProblem(failure());
    if (!claim) return;
    isAsking = true;
    try {
      for (const job of await claimJobs(claim)) {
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
