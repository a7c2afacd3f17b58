import { STALE_PAPER_MS } from '@meradin/domain/kitchen/lateness';
import { useSyncExternalStore } from 'react';
import { getPairing } from '../api/device/pairing';
import { createStore } from '../platform/createStore';
import { secureUuidV4 } from '../platform/random';
import { tickClearTimeout, tickSetTimeout } from '../platform/tickSource';
import { canDrive, openPrinter } from './openPrinter';
import type { PrinterDevice } from './printerDevice';
import { ErrNoPaper, ErrPartialWrite, PrinterError } from './printerErrors';
import { markPrinterTested, recordFailed, recordPrinted, unmarkPrinterTested } from './printerHealth';
import { isUnfinished, type PrintJob, type PrintJobKind, type PrintRequest } from './printJob';
import { canPrintHere, PRINT_UNSUPPORTED } from './printSupport';
import { hasPairedStation, servingPrinter } from './routing';
import { readStoredJobs, saveJobs } from './storedJobs';

export const MAX_PRINT_ATTEMPTS = 5;
/** Whoever prints a test stands there and waits. Twice, since Bluetooth often fails at the first try. */
const TEST_ATTEMPTS = 2;
const BACK_OFF_MS = [1000, 2000, 5000, 10_000];
const MOST_JOBS = 200;
const DONE_SHOWN_MS = 60_000;
const LATE_FAILURE_MS = 15_000;
const VOLATILE_MS = 15_000;
/** Nobody hears that the printer starts later by so much, and the screen shows sooner what it prints about. */
const SCREEN_FIRST_MS = 50;
/** Paper that comes out long after a restart surprises people: they are asked first. In the kitchen, dishes wait for it. */
const OWN_ACCORD_MS = 120_000;
/** Nobody comes back for a receipt of the day before. Who left things here waits for their nota, a new member for their card. */
const RECEIPT_KEPT_MS = 12 * 3_600_000;

const jobs = createStore<readonly PrintJob[]>([], 'device');
jobs.subscribe(() => saveJobs(jobs.get()));

export const getPrintJobs = jobs.get;
export const usePrintJobs = () => useSyncExternalStore(jobs.subscribe, jobs.get);
export const subscribePrintJobs = (listener: (jobs: readonly PrintJob[]) => void) =>
  jobs.subscribe(() => listener(jobs.get()));

const retryTimers = new Map<string, unknown>();
const abandoned = new Set<string>();
/** The printers that are being written to, by id. Each works for itself: a dead one holds up nobody else. */
const busyLanes = new Set<string>();
const NO_PRINTER_LANE = '';

const find = (id: string) => jobs.get().find((job) => job.id === id);
const change = (id: string, changes: Partial<PrintJob>) =>
  jobs.set((list) => list.map((job) => (job.id === id ? { ...job, ...changes } : job)));

function remove(id: string): void {
  tickClearTimeout(retryTimers.get(id));
  retryTimers.delete(id);
  abandoned.delete(id);
  jobs.set((list) => (list.some((job) => job.id === id) ? list.filter((job) => job.id !== id) : list));
}

/** Jobs of the last run. Once, before the first new one. */
export function restorePrintJobs(): void {
  if (isRestored) return;
  isRestored = true;
  const lastError = new PrinterError('printer.error.interrupted').message;
  const isAsked = ({ kind, createdAt }: PrintJob) =>
    Date.now() - createdAt > (kind === 'kitchen_ticket' ? STALE_PAPER_MS : OWN_ACCORD_MS);
  const isWanted = ({ kind, createdAt }: PrintJob) =>
    kind !== 'receipt' || Date.now() - createdAt <= RECEIPT_KEPT_MS;
  const left = readStoredJobs().filter(isWanted);
  jobs.set(left.map((job) => (isAsked(job) ? { ...job, status: 'failed', lastError } : job)));
  pump();
}
let isRestored = false;

export const mostAttempts = (kind: PrintJobKind): number =>
  kind === 'test' ? TEST_ATTEMPTS : MAX_PRINT_ATTEMPTS;

export function enqueuePrint(request: PrintRequest): PrintJob {
  const job: PrintJob = {
    station: '',
    ...request,
    ...(request.asks && { lastError: new PrinterError(request.asks).message }),
    id: secureUuidV4(),
    outletId: getPairing()?.outletId,
    attempts: 0,
    status: request.asks ? 'failed' : 'pending',
    createdAt: Date.now(),
  };
  if (job.device ? !canDrive(job.device) : !canPrintHere()) {
    queueMicrotask(() => job.onFailed?.(PRINT_UNSUPPORTED));
    return { ...job, status: 'failed', lastError: PRINT_UNSUPPORTED };
  }
  restorePrintJobs();
  jobs.set((list) => trimmed([...list, job]));
  if (expires(job)) {
    tickSetTimeout(() => {
      if (find(job.id)?.status === 'pending') drop(job.id);
    }, VOLATILE_MS);
  }
  // A payment's kitchen ticket comes a moment before the pulse of its drawer, and both may need the same printer.
  tickSetTimeout(pump, SCREEN_FIRST_MS);
  return job;
}

const expires = (job: PrintJob) => job.volatile === true && job.kind !== 'kitchen_ticket';
const hasExpired = (job: PrintJob) => expires(job) && Date.now() - job.createdAt >= VOLATILE_MS;

function drop(id: string): void {
  const job = find(id);
  remove(id);
  job?.onFailed?.(job.lastError ?? 'expired');
}

/** Makes room with what is done, then with failed tests and receipts. An unprinted kitchen ticket is a dish that nobody cooks. */
function trimmed(list: readonly PrintJob[]): readonly PrintJob[] {
  let surplus = list.length - MOST_JOBS;
  const without = (isSpare: (job: PrintJob) => boolean) => (all: readonly PrintJob[]) =>
    all.filter((job) => !(surplus > 0 && isSpare(job) && surplus--));
  const withoutDone = without(({ status }) => status === 'done')(list);
  return without(({ status, kind }) => status === 'failed' && (kind === 'test' || kind === 'receipt'))(
    withoutDone,
  );
}

/** What is now or never, such as the pulse of a drawer, doesn't wait behind slips. */
const urgentFirst = (list: readonly PrintJob[]) => [
  ...list.filter(expires),
  ...list.filter((job) => !expires(job)),
];

function pump(): void {
  for (const job of urgentFirst(jobs.get())) {
    if (job.status !== 'pending' || retryTimers.has(job.id)) continue;
    const printer = job.device ? { device: job.device } : servingPrinter(job.kind, job.station);
    const lane = printer?.device.id ?? NO_PRINTER_LANE;
    if (busyLanes.has(lane)) continue;
    busyLanes.add(lane);
    void attempt(job, printer).finally(() => {
      busyLanes.delete(lane);
      pump();
    });
  }
}

async function attempt(
  job: PrintJob,
  printer: { device: PrinterDevice; station?: string } | null,
): Promise<void> {
  const { id } = job;
  const noPrinter = !printer && !hasPairedStation(job.kind, job.station);
  change(id, {
    status: 'sending',
    attempts: job.attempts + 1,
    resolvedStation: printer?.station,
    noPrinter: noPrinter || undefined,
  });
  const isTest = job.kind === 'test';
  try {
    if (!printer) throw new PrinterError('printer.error.noPrinter');
    const transport = await openPrinter(printer.device, { full: isTest });
    if (abandoned.has(id)) return remove(id);
    if (hasExpired(job)) return drop(id);
    await transport.write(job.payload, {
      fresh: isTest,
      label: job.label,
      onLateFailure: (message) => failLate(id, printer.device, message),
    });
  } catch (error) {
    return fail(id, printer?.device, error);
  }
  change(id, { status: 'done', doneAt: Date.now(), lastError: undefined });
  recordPrinted(printer.device.id);
  if (isTest) markPrinterTested(printer.device.id);
  tickSetTimeout(() => {
    if (find(id)?.status === 'done') remove(id);
  }, DONE_SHOWN_MS);
  job.onDone?.();
}

function fail(id: string, device: PrinterDevice | undefined, error: unknown): void {
  const job = find(id);
  if (!job || abandoned.has(id)) {
    remove(id);
    return;
  }
  const lastError =
    (error instanceof Error && error.message) || new PrinterError('printer.error.failed').message;
  // Some of the slip is on paper, or will be once there is paper: only a person can tell whether to print it again.
  const isFinal = error instanceof ErrPartialWrite || error instanceof ErrNoPaper || hasExpired(job);
  if (!isFinal && job.attempts < mostAttempts(job.kind)) {
    const timer = tickSetTimeout(
      () => {
        retryTimers.delete(id);
        pump();
      },
      BACK_OFF_MS[job.attempts - 1] ?? BACK_OFF_MS.at(-1)!,
    );
    retryTimers.set(id, timer);
    change(id, { status: 'pending', lastError });
    return;
  }
  if (device) recordFailed(device.id, Date.now(), lastError);
  failForGood(job, lastError);
}

function failForGood(job: PrintJob, lastError: string): void {
  // Nobody may print it again, so nobody is asked to.
  if (expires(job)) remove(job.id);
  else change(job.id, { status: 'failed', lastError, doneAt: undefined });
  job.onFailed?.(lastError);
}

function failLate(id: string, device: PrinterDevice, lastError: string): void {
  const job = find(id);
  if (job?.status !== 'done' || Date.now() - job.doneAt! > LATE_FAILURE_MS) return;
  recordFailed(device.id, Date.now(), lastError);
  if (job.kind === 'test') unmarkPrinterTested(device.id);
  failForGood(job, lastError);
}

/** False when it is being sent, since then nobody can hold it back. */
export function cancelJob(id: string): boolean {
  const job = find(id);
  if (!job || job.status === 'sending') return false;
  remove(id);
  if (job.status === 'pending') job.onFailed?.('cancelled');
  return true;
}

/** Nobody waits for its outcome any more. */
export function abandonJob(id: string): void {
  if (find(id)?.status === 'sending') abandoned.add(id);
  else remove(id);
}

/** The till works for another outlet now: nobody there waits for the slips of the one before. */
export function abandonJobsOfOthers(outletId: string): void {
  for (const job of jobs.get()) if (job.outletId && job.outletId !== outletId) abandonJob(job.id);
}

/** A new series of attempts. */
export function retryFailed(id: string): void {
  if (find(id)?.status !== 'failed') return;
  change(id, { status: 'pending', attempts: 0 });
  pump();
}

export const clearDone = () => jobs.set((list) => list.filter(({ status }) => status !== 'done'));

export const receiptStillPrinting = (orderKey: string): boolean =>
  jobs.get().some((job) => job.orderKey === orderKey && isUnfinished(job));

/** Once nothing is being sent, so that a link can be closed without cutting off a slip. */
export function whenIdle(): Promise<void> {
  const isIdle = () => jobs.get().every(({ status }) => status !== 'sending');
  if (isIdle()) return Promise.resolve();
  return new Promise((resolve) => {
    const end = jobs.subscribe(() => {
      if (!isIdle()) return;
      end();
      resolve();
    });
  });
}
