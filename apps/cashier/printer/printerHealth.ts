/*
 * Keeps three records per device: when each printer last printed, when and why it last failed, and
 * which ones passed a test. The recorders write to these stores, healthOf reads the first two into
 * a Health, and printerStatus weighs that against the tested list without touching a store itself.
 * usePrinterHealth joins the steps for a component.
 */
import { useStore } from '../platform/createStore';
import { deviceRecord, entriesOf } from './deviceRecord';

export interface Health {
  okAt?: number;
  failedAt?: number;
  error?: string;
}

export type PrinterStatus =
  { kind: 'problem'; at: number; error: string } | { kind: 'untested' } | { kind: 'ready' };

const TESTED_KEPT = 8;

const isTime = (value: unknown): value is number => typeof value === 'number';
/**
 * Optional chaining makes a stored null fail the check instead of throwing.
 */
const isFailure = (value: unknown): value is { at: number; error?: unknown } =>
  isTime((value as { at?: unknown } | null)?.at);

const lastPrinted = deviceRecord('meradin.cashier.printer.lastPrinted.v1', (stored) =>
  entriesOf(stored, isTime),
);
const lastFailed = deviceRecord('meradin.cashier.printer.lastFailed.v1', (stored) =>
  entriesOf(stored, isFailure),
);
const tested = deviceRecord<readonly string[]>('meradin.cashier.printer.tested.v1', (stored) =>
  Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : [],
);

export const recordPrinted = (printerId: string, at = Date.now()) =>
  lastPrinted.set((all) => ({ ...all, [printerId]: at }));

export const recordFailed = (printerId: string, at: number, error: string) =>
  lastFailed.set((all) => ({ ...all, [printerId]: { at, error } }));

export function healthOf(printerId: string): Health {
  const failure = lastFailed.get()[printerId];
  return {
    okAt: lastPrinted.get()[printerId],
    failedAt: failure?.at,
    error: typeof failure?.error === 'string' ? failure.error : '',
  };
}

export const isPrinterTested = (printerId: string): boolean => tested.get().includes(printerId);

export const unmarkPrinterTested = (printerId: string) =>
  tested.set((ids) => ids.filter((id) => id !== printerId));

/**
 * Moves the id to the front without a duplicate, so marking a ninth printer drops the one marked
 * longest ago.
 */
export const markPrinterTested = (printerId: string) =>
  tested.set((ids) => [printerId, ...ids.filter((id) => id !== printerId)].slice(0, TESTED_KEPT));

export function printerStatus({ okAt, failedAt, error = '' }: Health, isTested: boolean): PrinterStatus {
  // On a tie the print wins: okAt 100 with failedAt 100 is ready, with failedAt 101 it is a
  // problem.
  if (failedAt !== undefined && (okAt === undefined || failedAt > okAt)) {
    return { kind: 'problem', at: failedAt, error };
  }
  return okAt === undefined && !isTested ? { kind: 'untested' } : { kind: 'ready' };
}

/** Follows a printer's prints as they succeed and fail. */
export function usePrinterHealth(printerId: string): Health & { status: PrinterStatus } {
  // These calls only subscribe. The values are read below straight from the stores, so without
  // them a change would not cause a new render.
  useStore(lastPrinted);
  useStore(lastFailed);
  useStore(tested);
  const health = healthOf(printerId);
  return { ...health, status: printerStatus(health, isPrinterTested(printerId)) };
}
